/** The mark of the product, without its name. */
export const SiteMark = ({ size }: { size: number }) => (
  <img src="/favicon.svg?v=2" alt="" width={size} height={size} fetchPriority="low" className="shrink-0" />
)
