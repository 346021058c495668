/*
 * Collects the settings for the next migration run and submits them. The start position is
 * proposed from the first skipped range if there is one, otherwise from the cursor, and can be
 * overwritten. Choosing between several workers and one swaps a field and relabels another, but
 * both ways share the same form values.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { useStartMigration } from './useContactMigration'

/**
 * A gap excludes `after_id` and includes `until_id`, just as a run begins after its position.
 */
type Props = { cursor: number; gaps: { after_id: number; until_id: number }[]; onClose: () => void }

/** How the next run works, and from where. What was left out before comes first. */
export function StartDialog({ cursor, gaps, onClose }: Props) {
  const { t } = useTranslation('admin')
  const { formatNumber } = useLocaleFormat()
  // `onClose` is handed to the hook rather than called here, so closing is left to the submission.
  const { submitStartMigration, isStarting } = useStartMigration(onClose)
  const missing = t('migration.needed', 'Enter a number')
  // The number fields can be null because they can be emptied. A worker count is required only for
  // the parallel way, and like the batch size it may not be 0. `afterId` is tested against null
  // instead, since 0 is a valid position: the very beginning. `maxIterations` has no check, as
  // empty means all pages.
  const form = useForm(
    {
      way: 'parallel' as 'parallel' | 'sequence',
      workerCount: 4 as number | null,
      batchSize: 500 as number | null,
      maxIterations: null as number | null,
      afterId: (gaps[0]?.after_id ?? cursor) as number | null,
    },
    ({ way, workerCount, batchSize, afterId }) => ({
      workerCount: way === 'parallel' && !workerCount && missing,
      batchSize: !batchSize && missing,
      afterId: afterId === null && missing,
    }),
  )
  const { way, workerCount, batchSize, maxIterations, afterId } = form.values
  const isParallel = way === 'parallel'
  // After the check, the batch size and position are known to be filled in, so their fallbacks
  // mainly satisfy the types. The one for `workerCount` does matter: with one worker that field
  // may be empty, and 1 is sent. One input feeds both `batchSize` and `pageSize`.
  const start = () => {
    if (!form.check()) return
    submitStartMigration({
      useParallel: isParallel,
      workerCount: workerCount ?? 1,
      batchSize: batchSize ?? 1,
      pageSize: batchSize ?? 1,
      maxIterations,
      afterId: afterId ?? 0,
    })
  }
  // Shows the positions really left out, hence the + 1: a gap after 1000 until 1500 reads
  // 1,001–1,500 in English format. At most five are named, to keep the text short. The text
  // appears only while the start position is still that of the first gap; editing it brings back
  // the general one.
  const ranges = gaps.slice(0, 5).map((gap) => `${formatNumber(gap.after_id + 1)}–${formatNumber(gap.until_id)}`)
  return (
    <Dialog
      title={t('migration.startTitle', 'Start migration')}
      text={
        ranges.length > 0 && afterId === gaps[0]?.after_id
          ? t('migration.gapsFirst', 'Skipped positions come first: {{ranges}}', {
              ranges: ranges.join(', '),
            })
          : t('migration.startText', 'Contacts that are already here are updated, not duplicated.')
      }
      onClose={onClose}
      action={{ label: t('migration.start', 'Start migration'), onClick: start, loading: isStarting }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <SegmentedRadioGroup
            isWide
            label={t('migration.way', 'Method')}
            options={[
              { value: 'parallel', label: t('migration.parallel', 'Several workers') },
              { value: 'sequence', label: t('migration.sequence', 'One worker') },
            ]}
            value={way}
            onChange={(next) => form.change({ way: next })}
          />
        </div>
        {isParallel ? (
          <NumberField label={t('migration.workerCount', 'Workers')} min={1} max={16} {...form.field('workerCount')} />
        ) : (
          <NumberField
            label={t('migration.maxIterations', 'Maximum pages')}
            help={t('migration.maxIterationsHelp', 'Empty for all of them')}
            min={1}
            {...form.field('maxIterations')}
          />
        )}
        <NumberField
          label={isParallel ? t('migration.batchSize', 'Batch size') : t('migration.pageSize', 'Page size')}
          min={1}
          max={5000}
          {...form.field('batchSize')}
        />
        <NumberField label={t('migration.after', 'Begin after position')} min={0} {...form.field('afterId')} />
      </div>
    </Dialog>
  )
}
