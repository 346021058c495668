import { Download } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useDesignGate } from '~/modules/create/services/projects/useDesignGate'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Design } from '~/shared/drawing/stored/design'
import { evaluateTemplateGate } from '~/shared/drawing/permissions/templateGate'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { Sheet } from '~/shared/ui/Sheet'

const ExportFields = lazyPart(() => import('./ExportFields').then((file) => file.ExportFields))

/** The way from a film to a file, as far as its template allows it: a button, or an entry behind the name on phones. */
export function useFilmExport(project: Design, name: string, hasRoom: boolean) {
  const { t } = useTranslation('videos')
  const [isOpen, setOpen] = useState(false)
  const gate = useDesignGate()
  const title = t('export.title', 'Export')
  const rule = evaluateTemplateGate(project.template_rules ?? undefined, 'download')
  const open = () => gate.attempt('download', { id: project.id, name }, rule, () => setOpen(true))
  const close = () => setOpen(false)
  if (project.can_export === false) return { button: null, entries: [], dialogs: null }
  const fields = (
    <Suspense fallback={<div className="h-64" />}>
      <ExportFields id={project.id} name={name} onClose={close} />
    </Suspense>
  )
  return {
    button: hasRoom && (
      <Popover
        label={title}
        align="end"
        isOpen={isOpen}
        onOpenChange={(next) => (next ? open() : close())}
        trigger={<Button>{title}</Button>}
      >
        {fields}
      </Popover>
    ),
    entries: hasRoom ? [] : [{ label: title, icon: Download, onSelect: open }, 'line' as const],
    dialogs: (
      <>
        {gate.dialog}
        {!hasRoom && isOpen && (
          <Sheet side="bottom" title={title} onClose={close}>
            <div className="p-4">{fields}</div>
          </Sheet>
        )}
      </>
    ),
  }
}
