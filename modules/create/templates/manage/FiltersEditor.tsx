import { ChevronDown, ChevronUp, Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { TemplateFacet, TemplateFacetValue } from '~/shared/drawing/templates/templateFacets'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'

export const lacksName = ({ name }: TemplateFacet) => !name.trim()

/** Stores all filters of a collection with their values in this order, or nothing. */
export async function saveFilters(collectionId: string, filters: TemplateFacet[]): Promise<void> {
  await backendClient.rpc('save_template_facets', { p_collection_id: collectionId, p_facets: filters }).throwOnError()
}

/** The list with one of them a place further up or down. */
export function moved<Item>(list: Item[], at: number, step: 1 | -1): Item[] {
  const next = [...list]
  const [item] = next.splice(at, 1)
  if (item !== undefined) next.splice(at + step, 0, item)
  return next
}

type Props = { filters: TemplateFacet[]; onChange: (filters: TemplateFacet[]) => void }

/** By what people narrow a collection, with the values in the order in which they are offered. */
export function FiltersEditor({ filters, onChange }: Props) {
  const { t } = useTranslation('templates')
  const change = (id: string, next: Partial<TemplateFacet>) =>
    onChange(filters.map((filter) => (filter.id === id ? { ...filter, ...next } : filter)))
  const add = () => onChange([...filters, { id: crypto.randomUUID(), name: t('filters', 'Filters'), values: [] }])
  return (
    <div className="grid gap-4">
      {filters.map((filter) => (
        <div key={filter.id} className="rounded-md border bg-card p-3">
          <div className="flex items-end gap-1">
            <div className="min-w-0 flex-1">
              <TextField
                label={t('filterName', 'Filter')}
                value={filter.name}
                maxLength={100}
                autoComplete="off"
                problem={lacksName(filter) ? t('nameMissing', 'Give it a name') : undefined}
                onChange={(name) => change(filter.id, { name })}
              />
            </div>
            <IconButton
              icon={X}
              label={t('removeFilter', 'Remove {{name}}', filter)}
              onClick={() => onChange(filters.filter(({ id }) => id !== filter.id))}
            />
          </div>
          <FilterValues values={filter.values} onChange={(values) => change(filter.id, { values })} />
        </div>
      ))}
      <div>
        <Button size="sm" icon={Plus} onClick={add}>
          {t('addFilter', 'Add filter')}
        </Button>
      </div>
    </div>
  )
}

type ValuesProps = { values: TemplateFacetValue[]; onChange: (values: TemplateFacetValue[]) => void }

function FilterValues({ values, onChange }: ValuesProps) {
  const { t } = useTranslation('templates')
  const [typed, setTyped] = useState<string[]>([])
  const add = (labels: string[]) => {
    const known = new Set(values.map(({ label }) => label.toLowerCase()))
    const added = labels.filter((label) => !known.has(label.toLowerCase()))
    onChange([...values, ...added.map((label) => ({ id: crypto.randomUUID(), label }))])
    setTyped([])
  }
  return (
    <>
      <ul className="my-2">
        {values.map(({ id, label }, at) => (
          <li key={id} className="flex h-8 items-center gap-0.5 text-sm pointer-coarse:h-11">
            <span className="min-w-0 flex-1 truncate">{label}</span>
            <IconButton
              size="sm"
              icon={ChevronUp}
              label={t('moveUp', 'Move {{label}} up', { label })}
              disabled={at === 0}
              onClick={() => onChange(moved(values, at, -1))}
            />
            <IconButton
              size="sm"
              icon={ChevronDown}
              label={t('moveDown', 'Move {{label}} down', { label })}
              disabled={at === values.length - 1}
              onClick={() => onChange(moved(values, at, 1))}
            />
            <IconButton
              size="sm"
              icon={X}
              label={t('removeValue', 'Remove {{label}}', { label })}
              onClick={() => onChange(values.filter((value) => value.id !== id))}
            />
          </li>
        ))}
      </ul>
      <TagInput
        hideLabel
        label={t('addValues', 'Add values')}
        placeholder={t('valuesExample', 'Autumn, winter')}
        value={typed}
        onChange={add}
      />
    </>
  )
}
