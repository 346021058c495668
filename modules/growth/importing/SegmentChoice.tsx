import { ListPlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useContactSegments } from '~/modules/growth/services/useContactSegments'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { ImportOptionRow } from './ImportOptionRow'

/** "none", "__new__" with a name, or the id of a segment. */
export type Segment = { choice: string; name: string }
export const noSegment: Segment = { choice: 'none', name: '' }

type Props = { value: Segment; onChange: (segment: Segment) => void }

/** Whether the people also become part of a segment. */
export function SegmentChoice({ value, onChange }: Props) {
  const { t } = useTranslation('crm')
  const { segments } = useContactSegments()
  const { choice, name } = value
  const options = [
    { value: '__new__', label: t('import.newSegment', 'New segment') },
    // Those that keep themselves take nobody in by hand.
    ...segments.filter((one) => !one.is_dynamic).map((one) => ({ value: one.id, label: one.name })),
  ]
  return (
    <div className="grid gap-3">
      <ImportOptionRow
        icon={ListPlus}
        label={t('import.toSegment', 'Add them to a segment')}
        description={t('import.toSegmentText', 'So that you find them together later')}
        checked={choice !== 'none'}
        onChange={(isOn) => onChange({ ...value, choice: isOn ? '__new__' : 'none' })}
      />
      {choice !== 'none' && (
        <div className="grid gap-3 sm:grid-cols-2">
          <Select
            label={t('import.segment', 'Segment')}
            options={options}
            value={choice}
            onChange={(next) => onChange({ ...value, choice: next })}
          />
          {choice === '__new__' && (
            <TextField
              label={t('import.segmentName', 'Name of the segment')}
              value={name}
              onChange={(next) => onChange({ ...value, name: next })}
            />
          )}
        </div>
      )}
    </div>
  )
}
