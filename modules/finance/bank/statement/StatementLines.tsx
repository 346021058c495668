import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BankAmount } from '~/modules/finance/bank/BankAmount'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { writeDay } from '~/shared/ui/days'
import { Tag } from '~/shared/ui/Tag'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import type { PreviewLine } from './statementFile'

type Props = {
  lines: PreviewLine[]
  knownPlaces: ReadonlySet<number>
  leftOut: ReadonlySet<number>
  onWant: (place: number, isWanted: boolean) => void
  currency: string
}

const rowHeight = 32

/** The lines of a file before they are taken in: known ones are grey, and those that can't be read say why. */
export function StatementLines({ lines, knownPlaces, leftOut, onWant, currency }: Props) {
  const { t, i18n } = useTranslation('bank')
  const scroller = useRef<HTMLDivElement>(null)
  const { first, end, style } = useRowsInView({ scroller, count: lines.length, rowHeight })
  const problems = {
    date: t('problem.date', 'There is no such day'),
    amount: t('problem.amount', 'This is not an amount'),
    description: t('problem.text', 'The text is missing'),
  }
  return (
    <div ref={scroller} className="relative max-h-[44vh] overflow-y-auto rounded-md border">
      <ul aria-label={t('statement.lines', 'Lines of the statement')} style={style} className="box-border text-sm">
        {lines.slice(first, end).map(({ date, description, merchant, amount, problem }, index) => {
          const place = first + index
          const isKnown = knownPlaces.has(place)
          const isLeftOut = leftOut.has(place)
          const words = [description, merchant].filter(Boolean).join(' · ')
          return (
            <li
              key={place}
              className={classes(
                'flex h-8 items-center gap-3 border-b border-border/70 px-3 max-sm:gap-2 last:border-0',
                (isKnown || problem || isLeftOut) && 'text-subtle-foreground',
              )}
            >
              <span className="flex w-4 shrink-0">
                {!isKnown && !problem && (
                  <Checkbox
                    hideLabel
                    label={t('statement.want', 'Import {{line}}', { line: words })}
                    value={!isLeftOut}
                    onChange={(isWanted) => onWant(place, isWanted)}
                  />
                )}
              </span>
              <span className="tnum shrink-0 truncate text-muted-foreground sm:w-28">
                {problem === 'date' ? date : writeDay(date, i18n.language)}
              </span>
              <span className="min-w-0 flex-1 truncate">{words}</span>
              {problem && <Tag color="amber">{problems[problem]}</Tag>}
              {isKnown && <Tag>{t('statement.isKnown', 'Known')}</Tag>}
              <span className={classes('shrink-0 text-end sm:w-28', problem && 'max-sm:hidden')}>
                {problem !== 'amount' && <BankAmount value={amount} currency={currency} />}
              </span>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
