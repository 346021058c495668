import { Suspense } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useObservable } from '~/shared/editor/observable'

const DrawingDialog = lazyPart(() => import('./DrawingDialog').then((file) => file.DrawingDialog))
const ChartDialog = lazyPart(() => import('./ChartDialog').then((file) => file.ChartDialog))
const TextArtDialog = lazyPart(() => import('./TextArtDialog').then((file) => file.TextArtDialog))

/** Where a picture is made that comes from no file. One that is chosen in the text is gone on with. */
export function MakingDialog() {
  const { making } = useDocumentEditor()
  const kind = useObservable(making)
  // Once its form is done: React still reads it after the answer.
  const close = () => void setTimeout(() => making.set(undefined))
  return (
    <Suspense>
      {kind === 'drawing' && <DrawingDialog onClose={close} />}
      {kind === 'chart' && <ChartDialog onClose={close} />}
      {kind === 'textArt' && <TextArtDialog onClose={close} />}
    </Suspense>
  )
}
