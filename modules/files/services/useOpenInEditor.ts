import { useLocation, useNavigate } from 'react-router'
import { importTypeOfFile } from './downloads'
import type { LibraryFile } from './libraryFile'

/** Opens a picture in the design editor, or one with layers in that for photos. Both lead back to this place. */
export function useOpenInEditor() {
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  return (file: LibraryFile) => {
    const query = new URLSearchParams({
      mode: 'import',
      damAssetId: file.id,
      damAssetName: file.name || 'asset',
      back: `${pathname}${search}`,
      wsid: file.workspace_id,
      damWorkspaceId: file.workspace_id,
    })
    const editor = importTypeOfFile(file) === 'psd' ? 'photo-editor' : 'editor'
    void navigate(`/create/${editor}?${query}`)
  }
}
