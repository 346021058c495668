export function AppTileSkeleton() {
  return (
    <span aria-hidden className="flex animate-skeleton flex-col items-center gap-1.5">
      <span className="size-11 rounded-[24%] bg-muted" />
      <span className="my-1 h-2 w-12 rounded-full bg-muted" />
    </span>
  )
}
