export const LegalMeta = ({ meta }: { meta: string }) => <div className="legal-meta">{meta}</div>
