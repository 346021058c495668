/** What became of templates that were handed to all workspaces. */
export type TemplateHandout = {
  templatesCreated: number
  workspacesUpdated: number
  /** How many workspaces got templates of a style. */
  sets: { name: string; templates: number; workspaces: number }[]
  errors: { workspaceId: string; name: string; message: string }[]
}
