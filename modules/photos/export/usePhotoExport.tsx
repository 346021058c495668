import { Download } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { Sheet } from '~/shared/ui/Sheet'

const ExportFields = lazyPart(() => import('./ExportFields').then((file) => file.ExportFields))

/** The way from a photo to a file: a button, or an entry behind the name on phones. */
export function usePhotoExport(photo: { id: string; name: string }, hasRoom: boolean) {
  const { t } = useTranslation('photos')
  const [isOpen, setOpen] = useState(false)
  const title = t('export.title', 'Export')
  const fields = (
    <Suspense fallback={<div className="h-64" />}>
      <ExportFields named={photo} onClose={() => setOpen(false)} />
    </Suspense>
  )
  return {
    button: hasRoom && (
      <Popover label={title} align="end" isOpen={isOpen} onOpenChange={setOpen} trigger={<Button>{title}</Button>}>
        {fields}
      </Popover>
    ),
    entries: hasRoom ? [] : [{ label: title, icon: Download, onSelect: () => setOpen(true) }],
    sheet: !hasRoom && isOpen && (
      <Sheet side="bottom" title={title} onClose={() => setOpen(false)}>
        <div className="p-4">{fields}</div>
      </Sheet>
    ),
  }
}
