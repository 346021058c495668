/** Stays above its rows while they pass below it. */
export const ListSectionHeader = ({ label, count = 0 }: { label: string; count?: number }) => (
  <h2 className="sticky top-0 z-sticky flex items-center gap-1 bg-(--ground,hsl(var(--background))) px-4 pt-4 pb-1.5 text-xs font-medium text-subtle-foreground">
    {label}
    {count > 1 && <span className="tnum">({count})</span>}
  </h2>
)
