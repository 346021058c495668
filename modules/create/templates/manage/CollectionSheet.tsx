import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DateTimeSettingField, endsTooEarly } from '~/shared/drawing/templates/DateTimeSettingField'
import { noCategory, saveTemplateCollection } from '~/shared/drawing/templates/templateCollections'
import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'
import { type TemplateFacet, templateFacetsQuery } from '~/shared/drawing/templates/templateFacets'
import { type Audience, lacksGroup, VisibleTo } from '~/shared/people/VisibleTo'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Select } from '~/shared/ui/Select'
import { Sheet } from '~/shared/ui/Sheet'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { FiltersEditor, lacksName, saveFilters } from './FiltersEditor'
import { filledNames, NamesField, namesOf } from './NamesField'
import type { PlaceQuestion } from './PlaceQuestions'
import type { ManagedPlaces } from './useManagedPlaces'
import { useRefreshTemplates } from './useTemplateMoves'

/** "Print › Labels" */
const categoriesIn = (tree: TemplateCategory[], above = ''): { value: string; label: string }[] =>
  tree
    .filter(({ isCollection }) => !isCollection)
    .flatMap(({ id, name, below }) => [
      { value: id, label: above + name },
      ...categoriesIn(below, `${above}${name} › `),
    ])

type Props = {
  places: ManagedPlaces
  question: Extract<PlaceQuestion, { ask: 'collection' }>
  onClose: () => void
}

/** What is set for a collection. All of it is stored together. */
export function CollectionSheet({ places, question, onClose }: Props) {
  const { t } = useTranslation('templates')
  const known = places.collections.data?.find(({ id }) => id === question.id)
  const { data: stored = [], isPending } = useQuery(templateFacetsQuery(known?.id ?? ''))
  const [changed, setChanged] = useState<TemplateFacet[]>()
  const filters = changed ?? stored
  const refresh = useRefreshTemplates()
  // Sent again, it is still the same.
  const [id] = useState(() => question.id ?? crypto.randomUUID())
  const groupIds = known?.audience.map(({ group_id }) => group_id) ?? []
  const { values, field, check, isChanged } = useForm(
    {
      name: known?.name ?? '',
      description: known?.description ?? '',
      category_id: known ? (known.category_id ?? noCategory) : (question.categoryId ?? noCategory),
      visible_from: known?.visible_from ?? null,
      visible_until: known?.visible_until ?? null,
      bundle_enabled: known?.bundle_enabled ?? false,
      audience: { who: groupIds.length > 0 ? 'groups' : 'everyone', groupIds } as Audience,
      names: namesOf(known?.names),
    },
    ({ name, audience, visible_from, visible_until }) => ({
      name: !name.trim() && t('nameMissing', 'Give it a name'),
      audience: lacksGroup(audience) && t('groupMissing', 'Choose at least one group'),
      visible_until: endsTooEarly(visible_from, visible_until) && t('endsBefore', 'This is before it appears'),
    }),
  )
  const save = useMutation({
    mutationFn: async () => {
      const { audience, names, ...form } = values
      const groups = audience.who === 'groups' ? audience.groupIds : []
      await saveTemplateCollection(places.workspaceId, { ...form, id }, groups, filledNames(names))
      if (changed) await saveFilters(id, changed)
      await refresh()
    },
    onSuccess: () => {
      onClose()
      if (!known) places.open(id)
    },
    meta: { failureTitle: t('collectionNotSaved', 'The collection could not be saved') },
  })
  return (
    <Sheet
      title={known ? t('collectionSettings', 'Collection') : t('newCollection', 'New collection')}
      onClose={onClose}
      isFilled={changed !== undefined || isChanged()}
      footer={
        <>
          <Button variant="ghost" onClick={onClose}>
            {t('common:cancel', 'Cancel')}
          </Button>
          <Button
            variant="primary"
            loading={save.isPending}
            onClick={() => check() && !filters.some(lacksName) && save.mutate()}
          >
            {known ? t('common:saveChanges', 'Save changes') : t('createCollection', 'Create collection')}
          </Button>
        </>
      }
    >
      <div className="grid gap-4 px-4 py-4">
        <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />
        <Textarea {...field('description')} label={t('words.description', 'Description')} rows={2} maxLength={2000} />
        <Select
          {...field('category_id')}
          label={t('category', 'Category')}
          options={[{ value: noCategory, label: t('noCategory', 'No category') }, ...categoriesIn(places.tree)]}
        />
        <VisibleTo {...field('audience')} />
        <DateTimeSettingField {...field('visible_from')} label={t('shownFrom', 'Appears on')} />
        <DateTimeSettingField {...field('visible_until')} label={t('shownUntil', 'Disappears on')} />
        <Checkbox
          {...field('bundle_enabled')}
          label={t('bundle', 'Its templates belong together')}
          help={t('bundleHelp', 'Such as post, story and banner: people can begin one of each size at once')}
        />
      </div>
      <section className="border-t px-4 py-4">
        <h3 className="mb-1 text-sm font-semibold">{t('filters', 'Filters')}</h3>
        <p className="mb-3 text-xs text-muted-foreground">
          {t(
            'filtersText',
            'These help people narrow down the collection. Each filter finds the templates that have a tag of the same name.',
          )}
        </p>
        {(!known || !isPending) && <FiltersEditor filters={filters} onChange={setChanged} />}
      </section>
      <section className="border-t px-4 py-4">
        <h3 className="mb-3 text-sm font-semibold">{t('otherNames', 'Its name in other languages')}</h3>
        <NamesField {...field('names')} />
      </section>
    </Sheet>
  )
}
