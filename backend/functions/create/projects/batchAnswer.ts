/** What was done with several projects, and which of them stay as they were. */
export function batchAnswer(action: string, asked: string[], done: { id: string }[]) {
  const ids = done.map(({ id }) => id)
  return { success: true, action, updated: ids.length, ids, skipped: asked.filter((id) => !ids.includes(id)) }
}
