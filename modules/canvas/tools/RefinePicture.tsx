import { useEffect, useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { BackgroundRefine } from '~/modules/create/services/refining/BackgroundRefine'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { translations } from '~/packages/core/translations'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { usePart } from '~/shared/editor/observable'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { wholePictureOf } from './backgroundRemoval'
import { setPicture } from './setPicture'

const pictureOf = ({ imageStorageKey, imageSrc, src }: Partial<CanvasElement> = {}) =>
  imageStorageKey ?? imageSrc ?? src

/** What a colleague put there meanwhile is not replaced unasked. */
const askToReplace = () =>
  askToConfirm({
    title: translations.t('editor:backgroundRefine.replacedTitle', 'Replace the new image?'),
    text: translations.t(
      'editor:backgroundRefine.replacedText',
      'This image was replaced while you refined the former one.',
    ),
    action: translations.t('editor:backgroundRefine.replace', 'Replace'),
  })

/** Refines the cut-out of a picture over the whole stage. The picture that it was cut from stays with it. */
export function RefinePicture({ id }: { id: string }) {
  const editor = useCanvasEditor()
  const { design, designId } = editor
  const isThere = usePart(design.store.pages, () => design.store.find(id) !== undefined)
  const [element] = useState(() => design.store.find(id))
  const whole = wholePictureOf(element)
  const { imageStorageKey: key = '' } = whole
  const [address, setAddress] = useState(() => (key && key !== element?.imageStorageKey ? '' : undefined))
  const close = () => design.update({ refiningId: undefined })
  useEffect(() => {
    if (!isThere) design.update({ refiningId: undefined })
  }, [design, isThere])
  useEffect(() => {
    if (address !== '') return undefined
    let isOver = false
    void signedUrlsOf([key], 'assets', designId).then(({ urls }) => isOver || setAddress(urls[key]))
    return () => {
      isOver = true
    }
  }, [address, key, designId])
  if (!element || address === '') return null
  const cutOut = resolveMediaSrc(element.imageSrc ?? element.src)
  return (
    <BackgroundRefine
      picture={address ?? (resolveMediaSrc(whole.imageSrc) || cutOut)}
      cutOut={cutOut}
      onClose={close}
      onApply={async (blob) => {
        if (pictureOf(design.store.find(id)) !== pictureOf(element) && !(await askToReplace())) return undefined
        const file = new File([blob], 'refined.png', { type: 'image/png' })
        return (await setPicture(editor, [id], file, { also: { cutOutOf: whole } })) === undefined
      }}
    />
  )
}
