/*
 * Lists the templates of one tab, narrowed by category, tag and search words, in two columns of
 * cards. Stored templates come from a query for the tab; in the stock tab the built-in ones follow
 * them. The full list feeds useTemplateFilters, which derives the choices of both menus from it,
 * while the narrowed list feeds the cards. Using a template and its menu are left to
 * useVideoTemplateActions, whose dialog has to be rendered here to be seen.
 */
import { useQuery } from '@tanstack/react-query'
import { LayoutTemplate } from 'lucide-react'
import { useState } from 'react'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { SearchField } from '~/shared/ui/SearchField'
import { Select } from '~/shared/ui/Select'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { builtInCategories, type TemplateCategoryName } from './builtInVideoTemplates'
import { FilmTemplateCard } from './FilmTemplateCard'
import { useVideoTemplateActions } from './useVideoTemplateActions'
import { listBuiltInVideoTemplates, type VideoTemplate } from './videoTemplates'
import { videoTemplatesQuery, videoTemplateTaxonomyQuery } from './videoTemplatesData'

/**
 * One shared array stands in while the query has no data, so the fallback is the same object at
 * each render.
 */
const none: VideoTemplate[] = []
const all = ''

/**
 * Without onSave the button is shown but disabled; the panel leaves it out for a film that is
 * read-only or not stored.
 */
function BrandTemplatesEmptyState({ onSave }: { onSave?: () => void }) {
  const { t } = useTranslation('videos')
  return (
    <EmptyState
      size="panel"
      icon={LayoutTemplate}
      title={t('templates.noBrandTemplatesYet', 'No brand templates yet')}
      text={t('templates.noBrandTemplatesHint', 'Save a video as a template, and your team can begin from it.')}
      actions={
        <Button data-testid="video-templates-empty-save-template-button" disabled={!onSave} onClick={onSave}>
          {t('templates.saveCurrentProject', 'Save current project')}
        </Button>
      }
    />
  )
}

/** What the filters above the cards can be set to. */
function useTemplateFilters(workspaceId: string, templates: VideoTemplate[]) {
  const { t, i18n } = useTranslation('videos')
  const { data: taxonomy } = useQuery(videoTemplateTaxonomyQuery(workspaceId))
  // Categories are entered after collections, so a category's name wins if both share an id.
  const known = new Map([
    ...(taxonomy?.collections ?? []).map(({ id, name }) => [id, name] as const),
    ...(taxonomy?.categories ?? []).map(({ id, name }) => [id, name] as const),
  ])
  const nameOf = (category: string) => {
    // The category may be the id of a stored one instead of a built-in name, so the type is
    // widened to allow for a miss.
    const builtIn = builtInCategories[category as TemplateCategoryName] as
      | (typeof builtInCategories)[TemplateCategoryName]
      | undefined
    // A name from the taxonomy comes first, then the translated built-in one, then the bare value,
    // so an entry has a label even before the taxonomy has loaded.
    return known.get(category) ?? (builtIn ? t(builtIn.key, builtIn.english) : category)
  }
  const inOrder = (first: string, second: string) => nameOf(first).localeCompare(nameOf(second), i18n.language)
  const counts = new Map<string, number>()
  // Templates without a category add no entry. Three with 'Product' and one with 'Event' give, in
  // English, 'Events (1)' and 'Product (3)'.
  for (const { category } of templates) if (category) counts.set(category, (counts.get(category) ?? 0) + 1)
  const tags = [...new Set(templates.flatMap((one) => one.tags.map((tag) => tag.trim())))].filter(Boolean)
  return {
    categories: [...counts.keys()]
      .toSorted(inOrder)
      .map((value) => ({ value, label: `${nameOf(value)} (${counts.get(value)})` })),
    tags: tags.toSorted((first, second) => first.localeCompare(second, i18n.language)),
  }
}

/** Templates of the catalogue and of the workspace, from which a film begins. */
export function FilmTemplatesPanel() {
  const { t } = useTranslation('videos')
  const { workspaceId, savingTemplate, isReadOnly, isStored } = useFilmEditor()
  const [tab, setTab] = useState<'stock' | 'brand'>('stock')
  const [category, setCategory] = useState(all)
  const [tag, setTag] = useState(all)
  const [search, setSearch] = useState('')
  const { data: stored = none, isLoading } = useQuery(videoTemplatesQuery(workspaceId, tab))
  const [builtIn] = useState(() => listBuiltInVideoTemplates())
  const templates = tab === 'stock' ? [...stored, ...builtIn] : stored
  const { categories, tags } = useTemplateFilters(workspaceId, templates)
  const { menuOf, use, busyId, dialog } = useVideoTemplateActions()
  const sought = search.trim().toLowerCase()
  // A template must pass all three tests, and a filter that isn't set lets everything through. The
  // search looks for one unbroken run of text in the joined name, description and tags: with the
  // tags product and short, 'product short' is found but 'short product' is not.
  const shown = templates.filter(
    (one) =>
      (!category || one.category === category) &&
      (!tag || one.tags.includes(tag)) &&
      (!sought || [one.name, one.description, ...one.tags].join(' ').toLowerCase().includes(sought)),
  )
  const canSave = !isReadOnly && isStored.get()
  // Deals the cards out in turn, so reading across keeps their order: of five, the first column
  // gets indexes 0, 2 and 4, the second 1 and 3. Each column stacks by itself, so a tall card
  // leaves no gap beside it.
  const columns = [0, 1].map((side) => shown.filter((_, index) => index % 2 === side))
  return (
    <>
      <div className="grid shrink-0 gap-3 px-4 pb-3">
        <Tabs
          variant="segmented"
          label={t('panels.templates', 'Templates')}
          value={tab}
          onChange={(next) => {
            setTab(next)
            // The choices come from the templates of the open tab, so a category or tag of the old
            // tab might not exist in the new one and would leave no cards to show. The search
            // words are kept.
            setCategory(all)
            setTag(all)
          }}
          tabs={[
            { value: 'stock', label: t('templates.stock', 'Stock') },
            { value: 'brand', label: t('templates.brand', 'Brand') },
          ]}
        />
        {templates.length > 0 && (
          <>
            <SearchField label={t('templates.search', 'Search templates')} value={search} onChange={setSearch} />
            <div className="grid grid-cols-2 gap-2">
              <Select
                hideLabel
                size="sm"
                label={t('templates.category', 'Category')}
                value={category}
                options={[{ value: all, label: t('templates.allCategories', 'All categories') }, ...categories]}
                onChange={setCategory}
              />
              <Select
                hideLabel
                size="sm"
                label={t('templates.tag', 'Tag')}
                value={tag}
                options={[
                  { value: all, label: t('templates.allTags', 'All tags') },
                  ...tags.map((value) => ({ value, label: value })),
                ]}
                onChange={setTag}
              />
            </div>
          </>
        )}
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        {isLoading && tab === 'brand' ? (
          <Skeleton size="panel" />
        ) : templates.length === 0 ? (
          <BrandTemplatesEmptyState onSave={canSave ? () => savingTemplate.set(true) : undefined} />
        ) : shown.length === 0 ? (
          <EmptyState size="panel" title={t('templates.noneFound', 'No templates match')} />
        ) : (
          <div className="grid grid-cols-2 gap-x-2.5 pt-1">
            {columns.map((column, side) => (
              <ul key={side === 0 ? 'first' : 'second'} className="grid min-w-0 content-start gap-3">
                {column.map((template) => (
                  <FilmTemplateCard
                    key={template.id}
                    template={template}
                    isBusy={busyId === template.id}
                    menu={menuOf(template)}
                    onUse={() => use(template)}
                  />
                ))}
              </ul>
            ))}
          </div>
        )}
      </div>
      {dialog}
    </>
  )
}
