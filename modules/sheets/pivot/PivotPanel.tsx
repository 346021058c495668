/*
 * Turns what is done in the side panel into changes of the pivot configuration of the open sheet.
 * Each render reads the pivot, its source and its fields from the book, and the zones, menus and
 * inputs send partial configurations back through one change function. Figures take a longer way,
 * through changeFigures, which gets the present configuration and the words for naming a figure.
 * The panel keeps no state of its own, so it relies on the book to announce changes.
 */
import { Columns3, Filter, Plus, Rows3, Sigma } from 'lucide-react'
import { pivotOf, fieldsIn, sourceOf } from '~/modules/sheets/pivot/pivotSource'
import { rangeName } from '~/modules/sheets/model/address'
import { nameOf } from '~/modules/sheets/model/openSheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { SideSection } from '~/modules/sheets/side/SideSection'
import { TypedRange } from '~/modules/sheets/side/TypedRange'
import { inSentence } from '~/packages/core/languages/inSentence'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { type Aggregation, aggregations, type PivotConfig, type PivotValueField } from './pivotConfig'
import { isDay, looksOf } from './fieldLooks'
import { changeFigures } from './figureNames'
import { FigureName } from './FigureName'
import { changePivot, changePivotRange, filledPart } from './pivotCommands'
import { PivotFieldZone, fieldType } from './PivotFieldZone'
import { PivotFilters } from './PivotFilters'
import { PivotResultFields } from './PivotResultFields'
import { resultColumns } from './resultColumns'

const words: Record<Aggregation, Text> = {
  sum: text('sheets:pivot.sum', 'Sum'),
  count: text('sheets:pivot.count', 'Count'),
  countDistinct: text('sheets:pivot.countDistinct', 'Count of different values'),
  average: text('sheets:pivot.average', 'Average'),
  min: text('sheets:pivot.min', 'Smallest'),
  max: text('sheets:pivot.max', 'Largest'),
  median: text('sheets:pivot.median', 'Median'),
  stdDev: text('sheets:pivot.stdDev', 'Standard deviation'),
}

/** A list without the field, or with it in another place. */
const placed = (fields: string[], field: string, at: number): string[] => {
  // The place counts in the list as it was before the move. With A, B, C and A dropped at 2, the
  // part before is A, B without A, so the result is B, A, C.
  const before = fields.slice(0, at).filter((one) => one !== field)
  return [...before, field, ...fields.slice(at).filter((one) => one !== field)]
}

/** Builds the pivot table of the open sheet: fields are dragged into its parts, or added by a menu. */
export function PivotPanel() {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  // Renders again when the book changes. The hooks have to stay above the early returns below,
  // since React needs the same hooks at every render.
  useObservable(book.changed)
  const sheet = book.sheet()
  const pivot = pivotOf(sheet)
  const source = pivot && sourceOf(book.workbook, pivot)
  if (!pivot) return null
  if (!source)
    return (
      <p className="p-4 text-sm text-muted-foreground">
        {t('pivot.noSource', 'The cells that this table summarized were deleted. Its last figures stay.')}
      </p>
    )
  const { config } = pivot
  // The name of this range is also the key of its input below, so another range mounts the input
  // afresh.
  const filled = filledPart(source.sheet, source.area)
  const { rowFields, columnFields, valueFields, filters = [] } = config
  const allFields = fieldsIn(source.sheet, source.area, book.calculation.valueAt)
  // Fields without a name are not offered, though looksOf below still gets the full list.
  const fields = allFields.filter(Boolean)
  const change = (changes: Partial<PivotConfig>) => changePivot(book, sheet, changes)
  const lookOf = looksOf(source.sheet, source.area, allFields, book.calculation)
  // Edits a copy of the figures: the edits passed in here use map and toSpliced, which leave the
  // stored list as it was.
  const changeValues = (edit: Parameters<typeof changeFigures>[1]) =>
    change(
      changeFigures(config, edit, (field, aggregation) => {
        const { key, english } = words[aggregation]
        return t('pivot.figure', '{{field}}, {{how}}', { field, how: inSentence(t(key, english)) })
      }),
    )
  // Figures are found by place and not by field, because one field may be summarized in several
  // ways.
  const changeValue = (at: number, changes: Partial<PivotValueField>) =>
    changeValues((figures) => figures.map((one, place) => (place === at ? { ...one, ...changes } : one)))
  const addTo = {
    // A field stands in rows or in columns, not in both. Both lists go into one change, so there
    // is no step between in which the field is in neither or in both.
    rows: (field: string, at = rowFields.length) =>
      change({ rowFields: placed(rowFields, field, at), columnFields: columnFields.filter((one) => one !== field) }),
    columns: (field: string, at = columnFields.length) =>
      change({ columnFields: placed(columnFields, field, at), rowFields: rowFields.filter((one) => one !== field) }),
    // Unlike rows and columns, a field already there is not taken out first, so it can be added
    // again with another aggregation.
    values: (field: string, at = valueFields.length) => {
      const look = lookOf(field)
      // Fields with a look that is not a day start as a sum. Days, and fields for which no look is
      // found, start as a count.
      const aggregation: Aggregation = look && !isDay(look) ? 'sum' : 'count'
      // Nothing is replaced: the new figure goes in before the one at this place, or at the end
      // when no place is given.
      return changeValues((figures) => figures.toSpliced(at, 0, { field, aggregation }))
    },
    // Takes no place, so a dropped filter goes to the end wherever it was let go. That changes no
    // result, since a record has to pass all filters.
    filters: (field: string) => change({ filters: [...filters, { field, operator: 'contains', value: '' }] }),
  }
  // The menu passes only the field, so the default places above apply and it is added at the end.
  const adding = (add: (field: string) => unknown, title: string) => (
    <DropdownMenu
      align="end"
      entries={fields.map((field) => ({ label: field, onSelect: () => void add(field) }))}
      trigger={<IconButton size="sm" icon={Plus} label={t('pivot.add', 'Add to {{part}}', { part: title })} />}
    />
  )
  const names = {
    rows: t('pivot.rows', 'Rows'),
    columns: t('pivot.columns', 'Columns'),
    values: t('pivot.values', 'Values'),
    filters: t('pivot.filters', 'Filters'),
  }
  // These are the choices for sorting in the result section.
  const columns = resultColumns(book, source, config, lookOf)
  return (
    <>
      <SideSection title={t('pivot.fields', 'Fields')}>
        <ul className="flex flex-wrap gap-1.5">
          {fields.map((field) => (
            // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the menus of the zones do the same
            <li
              key={field}
              draggable
              onDragStart={(event) => event.dataTransfer.setData(fieldType, field)}
              className="cursor-grab truncate rounded-md border bg-card px-2 py-1 text-xs font-medium"
            >
              {field}
            </li>
          ))}
        </ul>
        <TypedRange
          key={rangeName(filled)}
          label={t('pivot.source', 'From "{{name}}"', { name: nameOf(source.sheet) })}
          value={filled}
          onChange={(range) => changePivotRange(book, sheet, range)}
        />
      </SideSection>
      <PivotFieldZone
        title={names.rows}
        icon={Rows3}
        fields={rowFields}
        onDrop={addTo.rows}
        onRemove={(field) => change({ rowFields: rowFields.filter((one) => one !== field) })}
        adding={adding(addTo.rows, names.rows)}
      />
      <PivotFieldZone
        title={names.columns}
        icon={Columns3}
        fields={columnFields}
        onDrop={addTo.columns}
        onRemove={(field) => change({ columnFields: columnFields.filter((one) => one !== field) })}
        adding={adding(addTo.columns, names.columns)}
      />
      <PivotFieldZone
        title={names.values}
        icon={Sigma}
        fields={valueFields.map(({ field }) => field)}
        onDrop={addTo.values}
        onRemove={(_, at) => changeValues((figures) => figures.toSpliced(at, 1))}
        adding={adding(addTo.values, names.values)}
        nameOf={(field, at) => {
          // The same fallback as in the column headers of buildPivotTable, so the input shows the
          // name that stands there.
          const name = valueFields[at]?.label ?? field
          // A name equal to that of the field is not kept as a label. If "Turnover" on the field
          // "Sales" is emptied, FigureName reports "Sales" and the label becomes undefined.
          const rename = (label: string) => changeValue(at, { label: label === field ? undefined : label })
          // The input reads its name only when it mounts, so the name is its key: a new name from
          // elsewhere, such as an undo, brings a new input.
          return <FigureName key={name} field={field} name={name} onRename={rename} />
        }}
        detailOf={(field, at) => (
          <span className="w-32 shrink-0">
            <Select
              hideLabel
              size="sm"
              label={t('pivot.how', 'How {{field}} is summarized', { field })}
              value={valueFields[at]?.aggregation ?? 'sum'}
              onChange={(aggregation) => changeValue(at, { aggregation })}
              options={aggregations
                .filter((one) => one !== 'sum' || valueFields[at]?.aggregation === 'sum' || !isDay(lookOf(field)))
                .map((value) => ({ value, label: t(words[value].key, words[value].english) }))}
            />
          </span>
        )}
      />
      <PivotFieldZone
        title={names.filters}
        icon={Filter}
        fields={filters.map(({ field }) => field)}
        onDrop={addTo.filters}
        onRemove={(_, at) => change({ filters: filters.toSpliced(at, 1) })}
        adding={adding(addTo.filters, names.filters)}
      />
      {filters.length > 0 && (
        <PivotFilters filters={filters} lookOf={lookOf} onChange={(next) => change({ filters: next })} />
      )}
      <PivotResultFields config={config} columns={columns} onChange={change} />
    </>
  )
}
