/** Thin lines over the pages, to line things up by. */
export const Gridlines = () => (
  <div
    aria-hidden
    className="pointer-events-none absolute inset-0 bg-[linear-gradient(to_right,#2843dc24_1px,transparent_1px),linear-gradient(to_bottom,#2843dc24_1px,transparent_1px)] bg-[size:24px_24px]"
  />
)
