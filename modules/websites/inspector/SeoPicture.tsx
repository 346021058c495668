/*
 * Lets someone set, replace or clear one picture address that the caller owns: it comes in as
 * `value`, and a change goes out through `onChange`. The button opens a dialog with two sources, a
 * file from the device and, for those with the right to it, the library. Both hand a file to
 * `choose`, which uploads it, and the address that comes back is what reaches the caller.
 */
import { useMutation } from '@tanstack/react-query'
import { ImagePlus, X } from 'lucide-react'
import { useState } from 'react'
import { pictureKinds, uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { FormField } from '~/shared/ui/FormField'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { label: string; value: string; disabled: boolean; onChange: (address: string) => void }

/** A picture that stands for the site elsewhere, from the device or the files. */
export function SeoPicture({ label, value, disabled, onChange }: Props) {
  const { t } = useTranslation('website')
  const { workspaceId } = usePageEditor()
  // Without the right to view assets the dialog still opens, with the device as its one source.
  const hasLibrary = useModuleAccess().canAccess('assets', 'view')
  const [isChoosing, setChoosing] = useState(false)
  const store = useMutation({
    mutationFn: (picture: File) => uploadDocumentImage(picture, workspaceId),
    meta: { failureTitle: t('builder:pictures.failed', 'The image could not be added') },
    // Runs after a finished upload only. A failed one leaves the dialog open and the former
    // address in place, so another file can be tried at once.
    onSuccess(address) {
      onChange(address)
      setChoosing(false)
    },
  })
  // An empty drop gives `undefined` here and starts no upload; of several dropped files the first
  // is taken. Both outcomes of the upload are turned into `undefined`, so whoever waits for this
  // promise learns when it has ended, and a failure causes no unhandled rejection.
  const choose = (picture: File | undefined) =>
    picture &&
    store.mutateAsync(picture).then(
      () => undefined,
      () => undefined,
    )
  return (
    <FormField label={label}>
      {(control) => (
        <div className="flex items-center gap-2">
          {value && (
            <img
              src={resolveMediaSrc(value)}
              alt=""
              className="size-8 shrink-0 rounded-sm bg-white object-contain ring-1 ring-border"
            />
          )}
          <Button
            size="sm"
            id={control.id}
            aria-labelledby={control['aria-labelledby']}
            icon={ImagePlus}
            disabled={disabled}
            onClick={() => setChoosing(true)}
          >
            {value ? t('seo.otherPicture', 'Choose another') : t('seo.choosePicture', 'Choose an image')}
          </Button>
          {value && !disabled && (
            <IconButton
              size="sm"
              icon={X}
              label={t('seo.removePicture', 'Remove: {{label}}', { label })}
              onClick={() => onChange('')}
            />
          )}
          {isChoosing && (
            <Dialog title={label} onClose={() => setChoosing(false)}>
              <div className="grid gap-4" aria-busy={store.isPending}>
                <FileDrop
                  label={t('editor:images.fromDevice', 'From this device')}
                  accept={Object.keys(pictureKinds).join()}
                  onFiles={([picture]) => void choose(picture)}
                />
                {hasLibrary && <LibraryPictures isPublic onChoose={choose} />}
              </div>
            </Dialog>
          )}
        </div>
      )}
    </FormField>
  )
}
