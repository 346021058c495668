/** Whether people have chosen the name, rather than kept the one that a new workspace is given. */
export function isCustomWorkspaceName(name: string | null | undefined): boolean {
  const chosen = name?.trim() ?? ''
  return chosen !== '' && chosen !== 'Workspace' && !chosen.startsWith('My workspace')
}
