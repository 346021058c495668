type Props = { width: number; height: number }

/** The first screen while it is on its way, in its own proportions. */
export function ScreenSkeleton({ width, height }: Props) {
  const ratio = width > 0 && height > 0 ? width / height : 4 / 3
  return (
    <div
      aria-hidden
      className="min-h-0 flex-1 p-3 md:px-16 md:[@media(height>=40rem)]:pt-8 md:[@media(height>=40rem)]:pb-22"
    >
      <div className="flex size-full items-center justify-center [container-type:size]">
        <div
          className="animate-skeleton bg-card shadow-sm"
          style={{ aspectRatio: ratio, width: `min(100cqw, calc(100cqh * ${ratio}))` }}
        />
      </div>
    </div>
  )
}
