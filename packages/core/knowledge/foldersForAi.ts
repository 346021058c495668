type Folder = { id: string; parent_id: string | null; exclude_from_ai: boolean | null }

/** Folders of the wiki from which the AI may answer: without those that are kept out of it, and all that lies in them. */
export function foldersForAi<Row extends Folder>(folders: Row[]): Row[] {
  const byId = new Map(folders.map((folder) => [folder.id, folder]))
  const isKeptOut = ({ exclude_from_ai, parent_id }: Folder): boolean => {
    const above = byId.get(parent_id ?? '')
    return exclude_from_ai === true || (above !== undefined && isKeptOut(above))
  }
  return folders.filter((folder) => !isKeptOut(folder))
}
