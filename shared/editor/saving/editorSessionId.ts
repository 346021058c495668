const storageKey = '__canvas_editor_session_id__'

/** Names this tab's editing; a reload keeps it. */
export function editorSessionId(): string {
  try {
    const stored = sessionStorage.getItem(storageKey)
    if (stored) return stored
    const created = crypto.randomUUID()
    sessionStorage.setItem(storageKey, created)
    return created
  } catch {
    return 'session-local'
  }
}
