import { SlidersHorizontal, X } from 'lucide-react'
import { type Text, text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { StockFilter } from './stockData'

type Choice = { value: string; label: Text }

const orientations: Choice[] = [
  { value: 'landscape', label: text('editor:stock.landscape', 'Landscape') },
  { value: 'portrait', label: text('editor:stock.portrait', 'Portrait') },
  { value: 'square', label: text('editor:stock.square', 'Square') },
]
const sizes: Choice[] = [
  { value: 'large', label: text('editor:stock.large', 'Large') },
  { value: 'medium', label: text('editor:stock.medium', 'Medium') },
  { value: 'small', label: text('editor:stock.small', 'Small') },
]
/** By the names of the provider. */
const colors: (Choice & { shown: string })[] = [
  { value: 'red', label: text('editor:stock.red', 'Red'), shown: '#d93a3a' },
  { value: 'orange', label: text('editor:stock.orange', 'Orange'), shown: '#ef8a2c' },
  { value: 'yellow', label: text('editor:stock.yellow', 'Yellow'), shown: '#f2cd3d' },
  { value: 'green', label: text('editor:stock.green', 'Green'), shown: '#3f9a54' },
  { value: 'turquoise', label: text('editor:stock.turquoise', 'Turquoise'), shown: '#3bb9b0' },
  { value: 'blue', label: text('editor:stock.blue', 'Blue'), shown: '#3767c9' },
  { value: 'violet', label: text('editor:stock.violet', 'Violet'), shown: '#7c4cc4' },
  { value: 'pink', label: text('editor:stock.pink', 'Pink'), shown: '#e77ab0' },
  { value: 'brown', label: text('editor:stock.brown', 'Brown'), shown: '#83593a' },
  { value: 'black', label: text('editor:stock.black', 'Black'), shown: '#1b1b1b' },
  { value: 'gray', label: text('editor:stock.gray', 'Gray'), shown: '#8d8d8d' },
  { value: 'white', label: text('editor:stock.white', 'White'), shown: '#ffffff' },
]

const kinds: { key: keyof StockFilter; label: Text; choices: (Choice & { shown?: string })[] }[] = [
  { key: 'orientation', label: text('editor:stock.orientation', 'Orientation'), choices: orientations },
  { key: 'color', label: text('editor:stock.color', 'Color'), choices: colors },
  { key: 'size', label: text('editor:stock.size', 'Size'), choices: sizes },
]

type Props = { filters: StockFilter; onChange: (filters: StockFilter) => void; isOfFilms: boolean }

/** By what a search is narrowed. Films have no colour of their own. */
export function StockFilterMenu({ filters, onChange, isOfFilms }: Props) {
  const { t } = useTranslation('editor')
  const entries = kinds.flatMap(({ key, label, choices }) =>
    key === 'color' && isOfFilms
      ? []
      : {
          label: t(label.key, label.english),
          entries: choices.map(({ value, label: name, shown }) => ({
            label: t(name.key, name.english),
            mark: shown && (
              <span className="size-4 shrink-0 rounded-full ring-1 ring-foreground/15" style={{ background: shown }} />
            ),
            checked: filters[key] === value,
            onSelect: () => onChange({ ...filters, [key]: filters[key] === value ? undefined : value }),
          })),
        },
  )
  const label = t('stock.filters', 'Filters')
  return (
    <DropdownMenu
      align="end"
      entries={entries}
      trigger={<IconButton size="sm" icon={SlidersHorizontal} label={label} />}
    />
  )
}

/** Each filter of a search, to be taken away. */
export function ActiveFilterChips({
  filters,
  onRemove,
}: {
  filters: StockFilter
  onRemove: (key: keyof StockFilter) => void
}) {
  const { t } = useTranslation('editor')
  const set = kinds.flatMap(({ key, label, choices }) => {
    const chosen = choices.find(({ value }) => value === filters[key])
    return chosen ? { key, kind: t(label.key, label.english), name: t(chosen.label.key, chosen.label.english) } : []
  })
  if (set.length === 0) return null
  return (
    <div className="flex flex-wrap gap-1.5">
      {set.map(({ key, kind, name }) => (
        <span key={key} className="inline-flex h-6 items-center rounded-md bg-muted ps-2 text-xs">
          {name}
          <button
            type="button"
            aria-label={t('common:removeFilter', 'Remove the filter {{label}}', { label: kind })}
            onClick={() => onRemove(key)}
            className="touch-target relative flex h-full items-center px-1.5 text-subtle-foreground hover:text-foreground"
          >
            <X size={12} aria-hidden />
          </button>
        </span>
      ))}
    </div>
  )
}
