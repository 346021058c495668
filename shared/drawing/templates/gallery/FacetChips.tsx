import { useQuery } from '@tanstack/react-query'
import { ChevronDown } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { templateFacetsQuery } from '~/shared/drawing/templates/templateFacets'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

type Props = {
  collectionId: string
  /** The chosen values, by their ids with commas between them. */
  values: string
  onChange: (values: string) => void
  /** After them. */
  children?: ReactNode
}

/** The filters of a collection. A template is shown that has one of the chosen values of each. */
export function FacetChips({ collectionId, values, onChange, children }: Props) {
  const { t, i18n } = useTranslation('templates')
  const { data: facets = [] } = useQuery(templateFacetsQuery(collectionId))
  const chosen = values.split(',').filter(Boolean)
  const filled = facets.filter((facet) => facet.values.length > 0)
  if (filled.length === 0 && !children) return null
  const toggle = (id: string) =>
    onChange((chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id]).join(','))
  return (
    <fieldset
      aria-label={t('filters', 'Filters')}
      className="flex min-w-0 shrink-0 items-center gap-1.5 overflow-x-auto px-4 pt-2 [scrollbar-width:none] md:px-6"
    >
      {filled.map(({ id, name, values: all }) => {
        const labels = all.filter((value) => chosen.includes(value.id)).map(({ label }) => label)
        const listed = new Intl.ListFormat(i18n.language, { type: 'disjunction' }).format(labels)
        return (
          <DropdownMenu
            key={id}
            trigger={
              <Button size="sm" trailingIcon={ChevronDown}>
                {labels.length > 0 ? t('filterValue', '{{name}}: {{values}}', { name, values: listed }) : name}
              </Button>
            }
            entries={all.map((value) => ({
              label: value.label,
              checked: chosen.includes(value.id),
              onSelect: () => toggle(value.id),
            }))}
          />
        )
      })}
      {children}
      {chosen.length > 0 && (
        <Button size="sm" variant="ghost" onClick={() => onChange('')}>
          {t('common:clearFilters', 'Clear filters')}
        </Button>
      )}
    </fieldset>
  )
}
