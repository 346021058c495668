/*
 * Ties the shared comments to the photo open in the editor: commenting needs a user id, settling a
 * photo that isn't read-only.
 */
import { useComments } from '~/modules/create/services/comments/useComments'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useUserId } from '~/packages/core/identity/useUserId'

/** What is said about the open photo. */
export function usePhotoComments() {
  const { photo } = usePhotoEditor()
  return useComments({
    id: photo.id,
    workspaceId: photo.workspaceId,
    kind: 'photo',
    address: `/create/photo-editor?design=${photo.id}`,
    canComment: Boolean(useUserId()),
    canSettle: !photo.isReadOnly,
  })
}
