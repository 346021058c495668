import type { Editor } from '@tiptap/core'
import { Selection } from '@tiptap/pm/state'
import { pictureKinds, uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import { decodePicture, isWholePicture } from '~/packages/core/files/decodePicture'
import { uploadIntoPlaceholder, UploadTimedOut } from '~/shared/writing/editor/uploads'
import { showFromHere } from './PictureView'

type Size = { width: number; height: number }

/** As large as it is, but no wider than the text. */
function fitted({ width, height }: Size, room: number): Size {
  const share = Math.min(1, room / width)
  return { width: Math.round(width * share), height: Math.round(height * share) }
}

export type WhyNoPicture = 'other kind' | 'broken' | 'too late' | 'failed'

/** No browser shows it, or not the whole of it. */
class BrokenPicture extends Error {}

type Inserting = {
  workspaceId: string
  files: File[]
  /** What they show, for people who do not see them. */
  alt?: string
  /** Below the line with this position; else below the one with the caret. */
  at?: number
  /** How wide the text is. */
  room: number
  onFailed: (file: File, why: WhyNoPicture) => void
}

/** Puts pictures from the device below a line, each centred on one of its own, while the person goes on writing. */
export async function insertPictures(editor: Editor, { workspaceId, files, alt, at, room, onFailed }: Inserting) {
  const { doc, selection, tr: begun } = editor.state
  const place = at === undefined ? selection.$to : Selection.near(doc.resolve(at), -1).$to
  const { imageResize, paragraph } = editor.schema.nodes
  if (!imageResize || !paragraph) return
  const line = place.parent.isTextblock ? place.after() : place.pos
  // Room to go on below.
  if (!doc.resolve(line).nodeAfter) editor.view.dispatch(begun.insert(line, paragraph.create()))
  const taken = files.filter((file) => {
    const isTaken = file.type === '' || file.type in pictureKinds
    if (!isTaken) onFailed(file, 'other kind')
    return isTaken
  })
  await uploadIntoPlaceholder(editor, {
    files: taken,
    at: line,
    async upload(file, onProgress) {
      if (!(await isWholePicture(file))) throw new BrokenPicture(file.name)
      const [src, picture] = await Promise.all([
        uploadDocumentImage(file, workspaceId, { onProgress }),
        decodePicture(file),
      ])
      showFromHere(src, file)
      const { naturalWidth: width = 0, naturalHeight: height = 0 } = picture ?? {}
      return { src, ...(alt && { alt }), ...(width && height ? fitted({ width, height }, room) : {}) }
    },
    insert(tr, position, attributes) {
      const before = tr.doc.resolve(position).nodeBefore
      const isEmptyLine = before?.type.name === 'paragraph' && before.childCount === 0
      const start = isEmptyLine ? position - before.nodeSize : position
      tr.replaceWith(start, position, paragraph.create(null, imageResize.create(attributes)))
    },
    onFailed: (file, error) =>
      onFailed(
        file,
        error instanceof BrokenPicture ? 'broken' : error instanceof UploadTimedOut ? 'too late' : 'failed',
      ),
  })
}
