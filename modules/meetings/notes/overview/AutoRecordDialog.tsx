import { CalendarCheck, Globe, Repeat } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AutoRecordKind } from '~/packages/core/meetings/noteTakers'
import { Dialog } from '~/shared/ui/Dialog'
import { AutoRecordToggle } from './AutoRecordToggle'

type Props = { kinds: AutoRecordKind[]; onChange: (kinds: AutoRecordKind[]) => void; onClose: () => void }

/** Kinds of meetings that are recorded without being asked each time. */
export function AutoRecordDialog({ kinds, onChange, onClose }: Props) {
  const { t } = useTranslation('notes')
  const all = [
    {
      kind: 'hosted',
      icon: CalendarCheck,
      label: t('auto.hosted', 'All meetings that I plan'),
      hint: t('auto.hostedHint', 'Whoever comes, and wherever they take place'),
    },
    {
      kind: 'outside',
      icon: Globe,
      label: t('auto.outside', 'Meetings with people outside'),
      hint: t('auto.outsideHint', 'Where you invite somebody who is not a colleague'),
    },
    {
      kind: 'repeated',
      icon: Repeat,
      label: t('auto.repeated', 'Meetings that repeat'),
      hint: t('auto.repeatedHint', 'Every date of the series'),
    },
  ] as const
  return (
    <Dialog
      size="sm"
      title={t('auto.title', 'Always record')}
      text={t(
        'auto.text',
        'For meetings that you plan here or in Google Calendar. You can still leave out single dates.',
      )}
      onClose={onClose}
    >
      <div className="divide-y">
        {all.map(({ kind, ...words }) => (
          <AutoRecordToggle
            key={kind}
            {...words}
            checked={kinds.includes(kind)}
            onChange={(isOn) => onChange(isOn ? [...kinds, kind] : kinds.filter((one) => one !== kind))}
          />
        ))}
      </div>
    </Dialog>
  )
}
