/*
 * Third step of the wizard: it lets somebody look at the rows of a table one at a time, correct
 * their cells and leave rows out before designs are made of them. The draft is held by the parent;
 * an edit builds a new draft and hands it to onChange, and the next render shows it. Three checks
 * run over the draft, for words that do not fit, pictures that cannot be used and empty texts, and
 * their results merge into one list of rows to look at. The page area shows that list as tiles
 * until a row is opened, then the pages of that one row.
 */
import { ChevronLeft, ChevronRight, CircleAlert, LayoutGrid } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { InlineColourInput } from '~/shared/merging/InlineColourInput'
import type { MergeField } from '~/shared/merging/matchColumns'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { FormField } from '~/shared/ui/FormField'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { EmptyRows } from './EmptyRows'
import type { PictureCopies } from './pictureCopies'
import { RowPages } from './RowPages'
import { RowTiles } from './RowTiles'
import { useTooLongRows } from './useTooLongRows'
import { addressesOfRow, emptyRows, nameOfRow, type Row, type VariationsDraft } from './variations'
import { WizardBody } from '~/shared/merging/WizardBody'

/**
 * What a step needs from the wizard. A step holds no copy of the draft: it reads this one and asks
 * for a new one.
 */
export type StepProps = {
  draft: VariationsDraft
  fields: MergeField[]
  /**
   * The wizard creates this once and hands the same one to its steps, so pictures fetched for the
   * preview are still known when the designs are made.
   */
  copies: PictureCopies
  /**
   * Takes a whole draft, not the changed part, so callers spread the old draft and replace what
   * differs.
   */
  onChange: (draft: VariationsDraft) => void
  onBack: () => void
}

/** Fetches the pictures of all rows, and answers which cannot be had and why. Rows that are left out do not matter. */
export function useRowProblems({ draft, fields, copies }: Omit<StepProps, 'onChange' | 'onBack'>) {
  // The answer is worked out anew on each render from the copies known so far; the effect below
  // just asks for pictures. As copies arrive, waiting falls and problems fill up.
  const { table, matching, leftOut } = draft
  const { rows } = table
  const known = useObservable(copies.copies)
  // The effect goes by identity, so an edit has to bring a new rows, matching or leftOut array or
  // object; a change made in place would fetch nothing. A row that is taken back in changes
  // leftOut, and its pictures are then asked for.
  useEffect(() => {
    void copies.fetch(rows.flatMap((one, at) => (leftOut.includes(at) ? [] : addressesOfRow(one, fields, matching))))
    // The fields follow from the matching and the design, which stands still below the wizard.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [copies, rows, matching, leftOut])
  // A set, because the loop asks for each row whether it is left out, and searching the array each
  // time would be slow for long tables.
  const out = new Set(leftOut)
  const problems = new Map<number, string>()
  // Counts places that wait, not different pictures: an address that stands in two rows and has no
  // copy yet counts as 2. Zero means that each address of the remaining rows has an answer, good
  // or bad.
  let waiting = 0
  for (const [place, row] of rows.entries()) {
    if (out.has(place)) continue
    // One row can have several addresses. Problems are kept by row, so a row with two bad pictures
    // counts once and shows the reason of the last.
    for (const address of addressesOfRow(row, fields, matching)) {
      // Copies are looked up by the trimmed address, so a space pasted around it in the table does
      // not make it look unfetched.
      const copy = known.get(address.trim())
      if (!copy) waiting++
      else if (copy.problem) problems.set(place, copy.problem)
    }
  }
  return { problems, waiting }
}

/** Nothing is made before it is known which pictures can be had. */
export function FetchingPictures() {
  const { t } = useTranslation('editor')
  // Used twice, as the visible line and as the label of the progress bar.
  const label = t('variations.checking', 'Fetching the images…')
  return (
    <div className="grid gap-1.5 text-xs text-muted-foreground">
      {label}
      <Progress label={label} />
    </div>
  )
}

/** Rows that nobody could look at are none that fit. */
export function NotLookedAt({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation('editor')
  const title = t('variations.notLookedAt', 'Nobody knows yet whether all words fit')
  return <ErrorState size="inline" title={title} onRetry={onRetry} />
}

/** One row after the other on the page, with its values beside it. */
export function PreviewStep({ draft, fields, copies, onChange, onBack, onNext }: StepProps & { onNext: () => void }) {
  const { t } = useTranslation('editor')
  // Undefined means that no row has been opened yet, which is not the same as row 0: it decides
  // between the tiles and the pages, and the button back to the tiles sets it to undefined again.
  const [opened, setPlace] = useState<number>()
  // While the tiles are shown, the fields beside them belong to the first row.
  const place = opened ?? 0
  const { table, matching, leftOut } = draft
  const { rows } = table
  // An empty table has no row 0; the empty object lets the name and the cells still be read.
  const row: Row = rows[place] ?? {}
  const { problems, waiting } = useRowProblems({ draft, fields, copies })
  // Where lookAgain is given, it serves both as the sign that the check did not come through and
  // as the action of its retry button.
  const { tooLong, lookAgain } = useTooLongRows(draft)
  // A row can fail more than one check, so the set lists it once. With rows 10 and 2 too long and
  // row 2 also lacking a picture, the set holds 10, 2 and the numeric sort gives 2, 10; a plain
  // sort would compare them as text. One note is shown per row: words that do not fit come before
  // a bad picture, and that before an empty text. Only the first of these knows its page, the
  // others show page 0.
  const toLookAt = [...new Set([...tooLong.keys(), ...problems.keys(), ...emptyRows(draft, fields)])]
    .toSorted((one, other) => one - other)
    .map((at) => ({
      place: at,
      page: tooLong.get(at) ?? 0,
      note: tooLong.has(at)
        ? t('variations.noRoom', 'The words do not fit')
        : problems.has(at)
          ? t('variations.noPicture', 'The image cannot be used')
          : t('variations.noWords', 'A text is empty'),
    }))
  // Copies the rows with one cell replaced and leaves the old draft as it was. The new rows array
  // is what makes useRowProblems fetch a corrected address.
  const correct = (column: string, value: string) =>
    onChange({ ...draft, table: { ...table, rows: rows.with(place, { ...row, [column]: value }) } })
  // Goes round at both ends: in 5 rows, back from row 0 gives (0 - 1 + 5) % 5 = 4, and on from row
  // 4 gives 0. Adding the length first matters, since % keeps the minus sign in JavaScript.
  const step = (by: number) => setPlace((place + by + rows.length) % rows.length)
  const isOut = leftOut.includes(place)
  // Right only as long as leftOut names each row at most once. At zero the button to go on is
  // disabled.
  const left = rows.length - leftOut.length
  // Serves only to tell whether there is a problem at all. Row 0 is a valid answer, so it has to
  // be compared with undefined and not tested for truth.
  const [firstProblem] = [...problems.keys()]
  // Reads the copies without subscribing; useRowProblems above observes the same ones and so
  // renders this component again. Trying again is offered once at least one copy is marked as
  // lost, not for every problem.
  const isWorthTrying = [...copies.copies.get().values()].some(({ isLost }) => isLost)
  return (
    <WizardBody
      page={
        opened === undefined && toLookAt.length > 0 ? (
          <RowTiles rows={toLookAt} fields={fields} draft={draft} copies={copies} onOpen={setPlace} />
        ) : (
          <RowPages fields={fields} draft={draft} copies={copies} place={place} />
        )
      }
      footer={
        <>
          <Button variant="ghost" onClick={onBack}>
            {t('common:back', 'Back')}
          </Button>
          <Button variant="primary" disabled={left === 0} onClick={onNext}>
            {t('variations.next', 'Continue')}
          </Button>
        </>
      }
    >
      <div className="flex items-center gap-1">
        <div className="min-w-0 flex-1">
          <h3 className="truncate text-sm font-semibold">
            {nameOfRow(row, fields, matching) || t('variations.row', 'Row {{number}}', { number: place + 1 })}
          </h3>
          <output className="tnum text-xs text-muted-foreground">
            {t('find.place', '{{current}} of {{count}}', { current: place + 1, count: rows.length })}
          </output>
        </div>
        <IconButton icon={ChevronLeft} label={t('variations.previousRow', 'Previous row')} onClick={() => step(-1)} />
        <IconButton icon={ChevronRight} label={t('variations.nextRow', 'Next row')} onClick={() => step(1)} />
      </div>
      {opened !== undefined && toLookAt.length > 0 && (
        <span>
          <Button size="sm" icon={LayoutGrid} onClick={() => setPlace(undefined)}>
            {t('variations.toLookAt', {
              count: toLookAt.length,
              defaultValue_one: '{{count}} row to look at',
              defaultValue_other: '{{count}} rows to look at',
            })}
          </Button>
        </span>
      )}
      {waiting > 0 && <FetchingPictures />}
      {lookAgain && <NotLookedAt onRetry={lookAgain} />}
      <EmptyRows {...{ draft, fields, onChange }} />
      {tooLong.size > 0 && (
        <p role="alert" className="flex items-center gap-2 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
          <CircleAlert size={16} className="shrink-0" aria-hidden />
          {t('variations.tooLong', {
            count: tooLong.size,
            defaultValue_one: '{{count}} row has words that do not fit',
            defaultValue_other: '{{count}} rows have words that do not fit',
          })}
        </p>
      )}
      {firstProblem !== undefined && (
        <div role="alert" className="grid gap-1 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
          <p className="flex items-center gap-2 font-medium">
            <CircleAlert size={16} className="shrink-0" aria-hidden />
            {t('variations.problems', {
              count: problems.size,
              defaultValue_one: '{{count}} row has an image that cannot be used',
              defaultValue_other: '{{count}} rows have an image that cannot be used',
            })}
          </p>
          <ul className="max-h-32 overflow-y-auto">
            {[...problems.keys()].slice(0, 100).map((at) => (
              <li key={at}>
                <button type="button" onClick={() => setPlace(at)} className="rounded-sm text-start underline">
                  {t('variations.rowNamed', 'Row {{number}}: {{name}}', {
                    number: at + 1,
                    name: nameOfRow(rows[at] ?? {}, fields, matching),
                  })}
                </button>
              </li>
            ))}
          </ul>
          {isWorthTrying && (
            <span>
              <Button size="xs" onClick={copies.again}>
                {t('common:tryAgain', 'Try again')}
              </Button>
            </span>
          )}
        </div>
      )}
      <Switch
        label={t('variations.leaveOut', 'Leave this row out')}
        value={isOut}
        onChange={(next) =>
          onChange({ ...draft, leftOut: next ? [...leftOut, place] : leftOut.filter((at) => at !== place) })
        }
      />
      <div className="grid grid-cols-[minmax(0,1fr)] gap-4" key={place}>
        {fields.map(({ tag, kind, name = tag }) => {
          // Matching leads from the tag of a placeholder to the name of a column. Without a column
          // there is no cell that an edit could go to, so the placeholder gets no input.
          const column = matching[tag]
          if (column === undefined) return null
          const value = row[column] ?? ''
          if (kind === 'color') {
            return (
              <FormField key={tag} label={name}>
                {() => <InlineColourInput label={name} value={value} onChange={(next) => correct(column, next)} />}
              </FormField>
            )
          }
          // Colours have returned above, so what is left besides text and qr holds the address of
          // a file. Such cells wait for the end of typing and show why their picture cannot be
          // used, unless the row is left out.
          const isMedia = kind !== 'text' && kind !== 'qr'
          return (
            <CellField
              key={tag}
              label={name}
              value={value}
              problem={isMedia && !isOut ? copies.copies.get().get(value.trim())?.problem : undefined}
              isSettled={isMedia}
              onChange={(next) => correct(column, next)}
            />
          )
        })}
      </div>
    </WizardBody>
  )
}

type CellProps = {
  label: string
  value: string
  problem?: string
  /** An address means something only once it is written to its end. */
  isSettled: boolean
  onChange: (value: string) => void
}

/**
 * Text goes up with each key. An address is held back in typed and handed over on blur or Enter,
 * so that half an address is not fetched. The grid around the cells is keyed by row, so what was
 * typed for one row cannot turn up in the next.
 */
function CellField({ label, value, problem, isSettled, onChange }: CellProps) {
  // Undefined means nothing is pending; an empty string is a real edit that clears the cell.
  const [typed, setTyped] = useState<string>()
  // Enter and the blur after it both come here. The first clears typed, so the second passes
  // nothing on, and neither does an address typed back to what it was.
  const settle = () => {
    if (typed !== undefined && typed !== value) onChange(typed)
    setTyped(undefined)
  }
  // The problem belongs to the old address, so it is hidden while a new one is being typed.
  return (
    <TextField
      label={label}
      value={typed ?? value}
      problem={typed === undefined ? problem : undefined}
      onChange={isSettled ? setTyped : onChange}
      onBlur={settle}
      onKeyDown={(event) => event.key === 'Enter' && settle()}
    />
  )
}
