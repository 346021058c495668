/** The dot of a status, a project or a workflow in the colour that people gave it. */
export function StatusMark({ color }: { color: string | null | undefined }) {
  return (
    <span style={{ background: color ?? undefined }} className="size-2 shrink-0 rounded-full bg-primary" aria-hidden />
  )
}
