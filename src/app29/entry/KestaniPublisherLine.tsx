/** Publisher and version, shown at the bottom of pages that open before the lobby. */
export const KestaniPublisherLine = () => <span className="k29-publisher">a Orvelle Games title · Kestani 29 v1</span>
