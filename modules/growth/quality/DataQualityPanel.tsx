import { arrow } from '~/packages/core/languages/arrow'
import { CircleCheck, WandSparkles } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { companyAddress } from '~/shared/customers/company'
import { contactAddress } from '~/shared/customers/contactAddress'
import { dealAddress } from '~/shared/customers/deal'
import type { CustomerKind, DataQualityIssue, Severity } from '~/packages/core/customers/dataQuality'
import { qualityRules } from '~/packages/core/customers/qualityRules'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { Card } from '~/shared/ui/Card'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { isTwice } from './qualityData'
import type { FixProgress } from './useDataQuality'

const addressOf: Record<CustomerKind, (id: string) => string> = {
  contact: contactAddress,
  company: companyAddress,
  deal: dealAddress,
}
const toneOf: Record<Severity, Tone> = { high: 'red', medium: 'amber', low: 'neutral' }
const rowHeight = 68

type Props = {
  issues: DataQualityIssue[]
  /** Of a very long list only the heaviest are here. */
  isCut: boolean
  progress: FixProgress
  onMend: (issues: DataQualityIssue[]) => void
}

/** What is wrong, the heaviest first. What can be mended by itself shows the old and the new value. */
export function DataQualityPanel({ issues, isCut, progress, onMend }: Props) {
  const { t } = useTranslation('crm')
  const [isNarrow, setNarrow] = useState(false)
  const scroller = useRef<HTMLDivElement>(null)
  // Who is there twice stands below, in groups.
  const others = issues.filter(({ rule }) => !isTwice(rule))
  const mendable = others.filter(({ auto_fixable }) => auto_fixable)
  const shown = isNarrow && mendable.length > 0 ? mendable : others
  // Nothing changes before its values were shown.
  const showsValues = shown.length === mendable.length
  const { first, end, style } = useRowsInView({ scroller, count: shown.length, rowHeight })
  const { isRunning, total, completed, failed } = progress
  if (others.length === 0) {
    return (
      <Card title={t('quality.issues', 'What is wrong')}>
        <EmptyState
          icon={CircleCheck}
          size="panel"
          title={t('quality.fine', 'Nothing to fix')}
          text={t('quality.fineText', 'All contacts, companies and deals are in order')}
        />
      </Card>
    )
  }
  return (
    <Card
      title={t('quality.issues', 'What is wrong')}
      count={others.length}
      actions={
        showsValues && (
          <Button size="sm" variant="primary" icon={WandSparkles} loading={isRunning} onClick={() => onMend(mendable)}>
            {t('quality.mendAll', 'Fix all ({{count}})', { count: mendable.length })}
          </Button>
        )
      }
    >
      {mendable.length > 0 && (mendable.length < others.length || isRunning) && (
        <div className="flex h-11 items-center gap-4 px-4">
          <SegmentedRadioGroup
            label={t('quality.show', 'Show')}
            hideLabel
            size="sm"
            options={[
              { value: 'all', label: t('quality.all', 'All') },
              {
                value: 'mendable',
                label: t('quality.mendable', 'Can be fixed here ({{count}})', { count: mendable.length }),
              },
            ]}
            value={isNarrow ? 'mendable' : 'all'}
            onChange={(next) => setNarrow(next === 'mendable')}
          />
          {isRunning && total > 1 && (
            <div className="min-w-0 flex-1">
              <Progress label={t('quality.mending', 'Fixing')} value={(completed + failed) / total} />
            </div>
          )}
        </div>
      )}
      <div ref={scroller} className="border-t max-h-[min(36rem,70dvh)] overflow-y-auto">
        <ul style={style} aria-label={t('quality.issues', 'What is wrong')}>
          {shown.slice(first, end).map((issue) => (
            <IssueRow key={issue.id} issue={issue} isBusy={isRunning} onMend={() => onMend([issue])} />
          ))}
        </ul>
      </div>
      {isCut && (
        <p className="border-t px-4 py-3 text-xs text-muted-foreground">
          {t('quality.cut', 'These are the most serious ones. Check again once they are fixed to see the rest.')}
        </p>
      )}
    </Card>
  )
}

type RowProps = { issue: DataQualityIssue; isBusy: boolean; onMend: () => void }

function IssueRow({ issue, isBusy, onMend }: RowProps) {
  const { t } = useTranslation('crm')
  const { entity_type, entity_id, name, rule, severity, auto_fixable, fix_data } = issue
  const { title, action } = qualityRules[rule]
  const address = addressOf[entity_type](entity_id)
  return (
    <li style={{ height: rowHeight }} className="flex items-center gap-3 border-b border-border/70 px-4 last:border-0">
      <span aria-hidden className={classes('size-2 shrink-0 rounded-full', toneClasses[toneOf[severity]].solid)} />
      <span className="min-w-0 flex-1 text-sm">
        <span className="flex min-w-0 items-baseline gap-x-2 max-sm:flex-wrap">
          <TextLink isPlain isStrong isCut to={address}>
            {name}
          </TextLink>
          <span className="min-w-0 truncate text-xs text-muted-foreground">{t(title.key, title.english)}</span>
        </span>
        <span className="mt-0.5 block truncate text-xs text-muted-foreground">
          {auto_fixable && !fix_data?.dissolves ? <Values issue={issue} /> : t(action.key, action.english)}
        </span>
      </span>
      {auto_fixable && (
        <Button
          size="sm"
          disabled={isBusy}
          aria-label={t('quality.mendNamed', 'Fix {{name}}', { name })}
          onClick={onMend}
        >
          {t('quality.mend', 'Fix')}
        </Button>
      )}
    </li>
  )
}

/** "anna berg → Anna Berg", as the record will read. */
function Values({ issue: { fix_data = {}, previous_data = {}, linked_name } }: { issue: DataQualityIssue }) {
  const { t } = useTranslation('crm')
  const write = (values: object) =>
    Object.values(values)
      .filter((value) => value !== null && value !== '')
      .join(' ')
  return (
    <span className="text-foreground">
      <del className="text-muted-foreground no-underline">{write(previous_data) || t('common:none', 'none')}</del>
      {` ${arrow()} `}
      <ins className="font-medium no-underline">{linked_name ?? write(fix_data)}</ins>
    </span>
  )
}
