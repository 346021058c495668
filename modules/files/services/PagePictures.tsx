import { useMemo, useState } from 'react'
import { useMutation } from '@tanstack/react-query'
import { ImagesPanel } from '~/modules/files/services/ImagesPanel'
import { pictureKinds, uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EditorAdapterContext } from '~/shared/drawing/panels/editorAdapter'
import { useReplaceable } from '~/shared/drawing/panels/useReplaceable'
import type { FileUpload } from '~/shared/ui/FileDrop'
import { Switch } from '~/shared/ui/Switch'
import { usePageEditor, useSelectedPart } from '~/shared/builder/pageEditor'
import { isPlaceholderPicture } from '~/shared/builder/writing/placeholderPicture'

const nameOf = ({ name }: File) => name.replace(/\.[^.]{1,5}$/, '')

function Pictures() {
  const { t } = useTranslation('builder')
  const { adapter, workspaceId } = usePageEditor()
  const target = useReplaceable('image')
  const { builder } = useSelectedPart()
  const address = target && builder?.Components.getById(target)?.get('src')
  const [wantsToReplace, setReplacing] = useState<boolean>()
  // A grey picture waits for one of the person's own.
  const isReplacing = wantsToReplace ?? isPlaceholderPicture(String(address ?? ''))
  const [uploads, setUploads] = useState<FileUpload[]>([])
  const place = useMutation({
    // They stand in the order in which they were chosen.
    scope: { id: 'page-pictures' },
    async mutationFn({ id, file, former }: { id: string; file: File; former?: string }) {
      const onProgress = (percent: number) =>
        setUploads((now) => now.map((one) => (one.id === id ? { ...one, progress: percent / 100 } : one)))
      const address = await uploadDocumentImage(file, workspaceId, { onProgress })
      if (former) adapter.replaceImage(former, address, nameOf(file))
      else adapter.addImage(address, nameOf(file))
    },
    onSettled: (_address, _error, { id }) => setUploads((now) => now.filter((one) => one.id !== id)),
    meta: { failureTitle: t('pictures.failed', 'The image could not be added') },
  })
  const add = (files: File[]) => {
    const chosen = files.map((file) => ({ id: crypto.randomUUID(), file }))
    setUploads((now) => [...now, ...chosen.map(({ id, file }) => ({ id, name: file.name, progress: 0 }))])
    for (const one of chosen) place.mutate({ ...one, former: isReplacing && one === chosen[0] ? target : undefined })
  }
  return (
    <>
      {target && (
        <div className="shrink-0 px-4 pb-3">
          <Switch
            label={t('pictures.replaceByFile', 'A new file replaces the selected image')}
            value={isReplacing}
            onChange={setReplacing}
          />
        </div>
      )}
      <ImagesPanel
        isPublic
        accept={Object.keys(pictureKinds).join()}
        workspaceId={workspaceId}
        uploads={uploads}
        onFiles={add}
      />
    </>
  )
}

/** Pictures from the device, the brand, the files and the stock; in the place of the chosen one where that is wanted. */
export function PagePictures() {
  const { adapter } = usePageEditor()
  const open = useMemo(() => ({ adapter }), [adapter])
  return (
    <EditorAdapterContext value={open}>
      <Pictures />
    </EditorAdapterContext>
  )
}
