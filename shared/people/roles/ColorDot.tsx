/** The colour that people chose for a group or a role; grey without one. */
export function ColorDot({ color }: { color: string | null | undefined }) {
  return (
    <span
      aria-hidden
      className="inline-block size-2.5 shrink-0 rounded-full bg-neutral"
      style={color ? { background: color } : undefined}
    />
  )
}
