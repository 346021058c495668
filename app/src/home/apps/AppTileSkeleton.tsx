export function AppTileSkeleton() {
  return (
    <span aria-hidden className="flex animate-skeleton flex-col items-center gap-2.5">
      <span className="size-10 rounded-[24%] bg-muted" />
      <span className="h-2 w-12 rounded-full bg-muted" />
    </span>
  )
}
