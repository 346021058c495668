/*
 * Turns what an assistant message holds into an element on the canvas. Picture, film, gradient and
 * loose elements are tried in that order, and only the first one present is placed. Films, and
 * pictures without a storage key, are stored before their element is built, so these branches wait
 * on the network. The place is therefore read once, ahead of the first wait, and handed to each
 * insertion. A toast follows only where the editor took the element.
 */
import { copyElements } from '~/modules/canvas/commands/copyElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { filmFields } from '~/modules/canvas/tools/films'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { translations } from '~/packages/core/translations'
import type { ElementPatch } from '~/shared/drawing/page/element'
import { uploadExternalAsset } from '~/shared/drawing/media/uploadExternalAsset'
import { naturalSize } from '~/shared/drawing/panels/pictureFile'
import { showToast } from '~/shared/ui/showToast'
import { gradientToCss } from './gradients'
import { persistToStorage } from './mediaSources'
import type { AssistantMessage } from './messages'
import { pictureForDesign } from './pictures'

/** Gives the box of a picture the proportions of that picture. Where it can't be measured the box stays. */
export async function fitImageToAspect(fields: Pick<ElementPatch, 'imageSrc' | 'width' | 'height'>): Promise<void> {
  // The fields are changed in place. A missing side counts as 0 and ends the work before the
  // picture is loaded.
  const { imageSrc, width = 0, height = 0 } = fields
  if (!imageSrc || width <= 0 || height <= 0) return
  const { width: wide = 0, height: high = 0 } = await naturalSize(imageSrc).catch(
    () => ({}) as { width?: number; height?: number },
  )
  if (!wide || !high) return
  const [picture, box] = [wide / high, width / height]
  // The difference is measured against the larger ratio: a picture of 1.04 in a square box differs
  // by 0.04 / 1.04, under 4%, so the box stays.
  if (Math.abs(picture - box) / Math.max(picture, box) < 0.05) return
  // A wide or square box keeps its width: 400×400 with a 1600×900 picture becomes 400×225. With a
  // 900×1600 picture it becomes 400×711, so a box can also grow.
  if (width >= height) fields.height = Math.max(1, Math.round(width / picture))
  else fields.width = Math.max(1, Math.round(height * picture))
}

async function storedFilm(editor: CanvasEditor, userId: string, address: string, poster?: string) {
  const { effectiveWorkspaceId: workspaceId, designId } = editor
  const copy = async (url: string, name: string) => {
    const stored = await uploadExternalAsset(url, userId, name, { workspaceId, designId })
    // A file counts as stored only if its key also comes back with a signed address; otherwise the
    // copy is undefined.
    const shown = stored && (await signedUrlsOf([stored.storageKey])).urls[stored.storageKey]
    return shown ? { url: shown, storageKey: stored.storageKey } : undefined
  }
  // Both copies run side by side. A missing film ends in an error, while a still that comes back
  // undefined only leaves the thumbnail fields empty.
  const [film, still] = await Promise.all([
    copy(address, 'ai-film.mp4'),
    poster ? copy(poster, 'ai-film.jpg') : undefined,
  ])
  if (!film) throw new Error(translations.t('editor:aiAssistant.filmNotStored', 'The video could not be saved'))
  const title = 'AI Generated Video'
  return filmFields(film.url, {
    title,
    storageKey: film.storageKey,
    thumbnailUrl: still?.url,
    thumbnailStorageKey: still?.storageKey,
  })
}

/** Puts what a message holds into the middle of what is seen, and chooses it. Each time it is another element. */
export async function addGeneratedToCanvas(
  editor: CanvasEditor,
  userId: string,
  message: AssistantMessage,
): Promise<void> {
  const { t } = translations
  const { generatedImage, storageKey, generatedVideo, posterAddress, generatedGradient, generatedElements } = message
  // The person may open another page while a file is stored.
  const place = editor.placeNow()
  const done = (title: string) => showToast({ title })
  if (generatedImage) {
    const kept = storageKey ? { url: generatedImage, storageKey } : await persistToStorage(generatedImage)
    const picture = await pictureForDesign(editor, userId, kept)
    const { width, height } = editor.pageBox()
    // The shorter page side, at most 400: a 300×600 page gives 300, a 1080×1920 page 400. A side
    // of 0 counts as 400.
    const side = Math.min(width || 400, height || 400, 400)
    const isLogo = message.generationType === 'logo'
    const fields: ElementPatch = {
      ...picture,
      name: 'AI Generated Image',
      width: side,
      height: side,
      imageObjectFit: isLogo ? 'contain' : undefined,
    }
    // Has to come before the insertion, which is given these same fields.
    await fitImageToAspect(fields)
    if (editor.guardedAddElement('image', fields, place))
      done(t('editor:aiAssistant.imageAdded', 'Image added to canvas'))
  } else if (generatedVideo) {
    const film = await storedFilm(editor, userId, generatedVideo, posterAddress)
    const fields = { ...film, width: 400, height: 225 }
    if (editor.guardedAddElement('video', fields, place))
      done(t('editor:aiAssistant.videoAdded', 'Video added to canvas'))
  } else if (generatedGradient) {
    const fields = { name: 'AI Gradient', width: 300, height: 200, fill: gradientToCss(generatedGradient) }
    if (editor.guardedAddElement('rectangle', fields, place))
      done(t('editor:aiAssistant.gradientAdded', 'Gradient added to canvas'))
  } else if (generatedElements && generatedElements.length > 0) {
    const { elements } = copyElements(generatedElements, { x: 0, y: 0 })
    // All elements go in with one call; if it is refused, no toast appears.
    if (!editor.addTogether(elements, place)) return
    done(
      t('editor:aiAssistant.elementsAdded', {
        defaultValue_one: '{{count}} element added to canvas',
        defaultValue_other: '{{count}} elements added to canvas',
        count: elements.length,
      }),
    )
  }
}
