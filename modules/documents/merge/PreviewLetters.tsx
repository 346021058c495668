import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MergeField } from '~/shared/merging/matchColumns'
import { WizardBody } from '~/shared/merging/WizardBody'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import { LetterView } from './LetterView'
import type { MergeDraft } from './mergeDraft'

export type LetterSteps = {
  draft: MergeDraft
  fields: MergeField[]
  template: string
  onChange: (draft: MergeDraft) => void
  onStep: (step: string) => void
}

/** To whom a letter goes, as far as its row says: its first two texts. */
export function recipientOf({ table, matching }: MergeDraft, fields: MergeField[], place: number): string {
  const row = table.rows[place] ?? {}
  const named = fields.filter(({ tag }) => /name|navn|company|firma/i.test(tag))
  const told = (named.length > 0 ? named : fields).map(({ tag }) => row[matching[tag] ?? '']?.trim()).filter(Boolean)
  return told.slice(0, 2).join(' ')
}

/** The letters in which a field stays empty that no condition looks after. */
export function lettersWithGaps({ table, matching }: MergeDraft, fields: MergeField[], template: string): number[] {
  const columns = fields.flatMap(({ tag }) => {
    const isCared = new RegExp(`\\{\\{#(?:if|unless)\\s+${tag}\\s*\\}\\}`).test(template)
    return isCared ? [] : (matching[tag] ?? [])
  })
  return table.rows.flatMap((row, place) => (columns.some((column) => !row[column]?.trim()) ? [place] : []))
}

/** One letter after the other, with its values beside it. */
export function PreviewLetters({ draft, fields, template, onChange, onStep }: LetterSteps) {
  const { t } = useTranslation('editor')
  const [place, setPlace] = useState(0)
  const { table, matching } = draft
  const { rows } = table
  const row = rows[place] ?? {}
  const gaps = lettersWithGaps(draft, fields, template)
  const step = (by: number) => setPlace((place + by + rows.length) % rows.length)
  const correct = (column: string, value: string) =>
    onChange({ ...draft, table: { ...table, rows: rows.with(place, { ...row, [column]: value }) } })
  return (
    <WizardBody
      page={<LetterView template={template} draft={draft} place={place} />}
      footer={
        <>
          <Button variant="ghost" onClick={() => onStep('fields')}>
            {t('common:back', 'Back')}
          </Button>
          <Button variant="primary" onClick={() => onStep('make')}>
            {t('variations.next', 'Continue')}
          </Button>
        </>
      }
    >
      <div className="flex items-center gap-1">
        <div className="min-w-0 flex-1">
          <h3 className="truncate text-sm font-semibold">
            {recipientOf(draft, fields, place) || t('variations.row', 'Row {{number}}', { number: place + 1 })}
          </h3>
          <output className="tnum text-xs text-muted-foreground">
            {t('find.place', '{{current}} of {{count}}', { current: place + 1, count: rows.length })}
          </output>
        </div>
        <IconButton icon={ChevronLeft} label={t('merge.previous', 'Previous letter')} onClick={() => step(-1)} />
        <IconButton icon={ChevronRight} label={t('merge.next', 'Next letter')} onClick={() => step(1)} />
      </div>
      {gaps.length > 0 && (
        <div
          role="alert"
          className="grid justify-items-start gap-2 rounded-md bg-amber-soft p-3 text-sm text-amber-text"
        >
          {t('merge.gaps', {
            count: gaps.length,
            defaultValue_one: '{{count}} letter has an empty field',
            defaultValue_other: '{{count}} letters have an empty field',
          })}
          {(gaps.length > 1 || gaps[0] !== place) && (
            <Button size="sm" onClick={() => setPlace(gaps.find((one) => one > place) ?? gaps[0] ?? 0)}>
              {t('merge.nextGap', 'Show the next one')}
            </Button>
          )}
        </div>
      )}
      <div className="grid grid-cols-[minmax(0,1fr)] gap-4" key={place}>
        {fields.map(({ tag, name = tag }) => {
          const column = matching[tag]
          return (
            column !== undefined && (
              <TextField
                key={tag}
                label={name}
                value={row[column] ?? ''}
                onChange={(value) => correct(column, value)}
              />
            )
          )
        })}
      </div>
    </WizardBody>
  )
}
