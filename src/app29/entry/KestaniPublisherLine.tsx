/** Publisher and version, at the bottom of the pages before the lobby. */
export const KestaniPublisherLine = () => <span className="k29-publisher">a Orvelle Games title · Kestani 29 v1</span>
