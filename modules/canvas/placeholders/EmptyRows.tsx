import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import type { StepProps } from './PreviewStep'
import { emptyRows } from './variations'

/** Asks about rows in which a text was forgotten, before a page of them stays blank. */
export function EmptyRows({ draft, fields, onChange }: Pick<StepProps, 'draft' | 'fields' | 'onChange'>) {
  const { t } = useTranslation('editor')
  const empty = emptyRows(draft, fields)
  if (empty.length === 0) return null
  return (
    <div role="alert" className="grid gap-2 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
      {t('variations.empty', {
        count: empty.length,
        defaultValue_one: '{{count}} row has an empty text',
        defaultValue_other: '{{count}} rows have an empty text',
      })}
      <span>
        <Button size="xs" onClick={() => onChange({ ...draft, leftOut: [...draft.leftOut, ...empty] })}>
          {t('variations.leaveEmpty', {
            count: empty.length,
            defaultValue_one: 'Leave it out',
            defaultValue_other: 'Leave them out',
          })}
        </Button>
      </span>
    </div>
  )
}
