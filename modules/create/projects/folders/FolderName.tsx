import { useQuery } from '@tanstack/react-query'
import { FolderMark } from '~/modules/files/services/FolderMark'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** The folder in which a project lies, as far as the person sees it. */
export function FolderName({ id }: { id: string | null }) {
  const { data: folders = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const folder = folders.find((one) => one.id === id && !one.is_personal)
  return (
    folder && (
      <span className="inline-flex max-w-full min-w-0 items-center gap-1 align-middle">
        <FolderMark folder={folder} />
        <span className="truncate">{folder.name}</span>
      </span>
    )
  )
}
