import { uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import type { KeepPicture } from './mailPictures'

/** Among the pictures of documents, which readers open without an account. */
export const keepMailPicture =
  (workspaceId: string): KeepPicture =>
  (picture) =>
    uploadDocumentImage(picture, workspaceId, { isFinished: true })
