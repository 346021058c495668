import { CircleCheck, CloudAlert, HardDrive, LoaderCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'
import { Tooltip } from '~/shared/ui/Tooltip'
import { saveStatusOf } from './savedLabel'

/** Whether all is saved, as one sign. */
export function SaveStatusIndicator({ session }: { session: Pick<DocumentSession<never>, 'persistence'> }) {
  const { t } = useTranslation('editor')
  const status = usePart(session.persistence.state, saveStatusOf)
  if (status === 'idle') return null
  const {
    icon: Icon,
    label,
    look,
  } = {
    saving: { icon: LoaderCircle, label: t('status.saving', 'Saving'), look: 'animate-spin' },
    saved: { icon: CircleCheck, label: t('status.saved', 'Saved'), look: 'text-green-text' },
    'saved-local': { icon: HardDrive, label: t('status.savedOnThisDevice', 'Saved on this device'), look: '' },
    error: { icon: CloudAlert, label: t('status.saveFailed', 'Save failed'), look: 'text-red-text' },
  }[status]
  return (
    <Tooltip text={label} side="top">
      <output aria-label={label} className="flex">
        <Icon size={14} className={look} aria-hidden />
      </output>
    </Tooltip>
  )
}
