/** The number of news on an icon of the rail. */
export function NewsCount({ count, label }: { count: number; label: string }) {
  if (count === 0) return null
  return (
    <span className="tnum flex h-4 min-w-4 items-center justify-center rounded-full bg-amber px-1 text-[10px] leading-none font-semibold text-frame ring-2 ring-frame">
      <span aria-hidden>{count > 99 ? '99+' : count}</span>
      <output className="sr-only">{label}</output>
    </span>
  )
}
