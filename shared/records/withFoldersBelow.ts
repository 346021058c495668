type Folder = { id: string; parent_id: string | null }

/** These folders with all that lie in them. */
export function withFoldersBelow(folders: Folder[], chosen: string[]): string[] {
  const all = new Set(chosen)
  // What is added is gone through as well.
  for (const id of all) for (const folder of folders) if (folder.parent_id === id) all.add(folder.id)
  return [...all]
}
