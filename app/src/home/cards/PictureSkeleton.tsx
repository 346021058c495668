/** Three pictures with their names, on their way. */
export function PictureSkeleton() {
  return (
    <div aria-hidden className="grid animate-skeleton grid-cols-3 gap-2.5 px-4 pb-2">
      {[0, 1, 2].map((cell) => (
        <div key={cell}>
          <div className="aspect-square rounded-sm bg-muted" />
          <div className="mt-3 mb-1 h-2 w-3/5 rounded-full bg-muted" />
        </div>
      ))}
    </div>
  )
}
