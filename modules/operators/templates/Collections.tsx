import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FolderTree, Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { CollectionMarks } from '~/shared/drawing/templates/CollectionMarks'
import { DateTimeSettingField, endsTooEarly } from '~/shared/drawing/templates/DateTimeSettingField'
import {
  deleteTemplateCollection,
  noCategory,
  publishTemplateCollection,
  saveTemplateCollection,
  useWorkspaceTemplateCollections,
  type TemplateCollection,
} from '~/shared/drawing/templates/templateCollections'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { TextField } from '~/shared/ui/TextField'
import { ConfirmDeleteButton } from './ConfirmDeleteButton'

/** The workspace that keeps the catalogue, with the categories for its collections. */
const catalogueQuery = queryOptions({
  queryKey: ['workspace-template-collections', 'catalogue'],
  queryFn: async ({ signal }) => {
    const { data } = await backendClient.rpc('catalogue_owner').abortSignal(signal).throwOnError()
    const [owner] = data
    if (!owner) return null
    const { data: categories } = await backendClient
      .from('workspace_template_categories')
      .select('id, name')
      .eq('workspace_id', owner.id)
      .order('sort_order')
      .order('name')
      .abortSignal(signal)
      .throwOnError()
    return { ...owner, categories }
  },
})

type Catalogue = NonNullable<Awaited<ReturnType<NonNullable<typeof catalogueQuery.queryFn>>>>

/** Where the templates of the catalogue stand together. */
export function Collections() {
  const { t } = useTranslation('papers')
  const catalogue = useQuery(catalogueQuery)
  return (
    <QueryView query={catalogue} errorTitle={t('console.collectionsFailed', 'The collections could not be loaded')}>
      {(owner) =>
        owner ? (
          <OwnerCollections owner={owner} />
        ) : (
          <EmptyState
            icon={FolderTree}
            title={t('console.noCatalogue', 'No workspace provides the catalog yet')}
            text={t('console.noCatalogueText', 'Whoever runs this copy chooses one with CATALOGUE_WORKSPACE')}
          />
        )
      }
    </QueryView>
  )
}

function OwnerCollections({ owner }: { owner: Catalogue }) {
  const { t } = useTranslation('papers')
  const queryClient = useQueryClient()
  const query = useWorkspaceTemplateCollections(owner.id)
  const [edited, setEdited] = useState<TemplateCollection | 'new'>()
  const refresh = () =>
    Promise.all(
      ['workspace-template-collections', 'workspace-template-taxonomy', 'template-categories', 'templates'].map(
        (name) => queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )
  const remove = useMutation({
    mutationFn: deleteTemplateCollection,
    onSettled: refresh,
    meta: { failureTitle: t('console.collectionNotDeleted', 'The collection could not be deleted') },
  })
  const publish = useMutation({
    mutationFn: publishTemplateCollection,
    onSettled: refresh,
    meta: { failureTitle: t('console.collectionNotSaved', 'The collection could not be saved') },
  })
  const isPublished = ({ id, is_published }: TemplateCollection) =>
    publish.isPending && publish.variables.id === id ? publish.variables.is_published : is_published === true
  const add = (
    <Button icon={Plus} onClick={() => setEdited('new')}>
      {t('console.newCollection', 'New collection')}
    </Button>
  )
  return (
    <>
      <div className="mb-4 flex flex-wrap items-center justify-between gap-3">
        <p className="max-w-read text-sm text-muted-foreground">
          {t(
            'console.catalogueOf',
            'The editors offer the published ones to everybody. They belong to “{{name}}”.',
            owner,
          )}
        </p>
        {add}
      </div>
      <QueryView
        query={query}
        errorTitle={t('console.collectionsFailed', 'The collections could not be loaded')}
        empty={
          <EmptyState
            icon={FolderTree}
            title={t('console.noCollections', 'No collections yet')}
            text={t('console.noCollectionsText', 'They keep templates together that people use together')}
          />
        }
      >
        {(rows) => (
          <ul className="divide-y rounded-lg border bg-card">
            {rows.map((row) => (
              <li key={row.id} className="flex min-h-12 items-center gap-3 px-4 py-2 text-sm">
                <span className="min-w-0 flex-1">
                  <span className="flex flex-wrap items-center gap-2 font-medium">
                    {row.name}
                    {row.category && <Tag>{row.category.name}</Tag>}
                    <CollectionMarks collection={row} />
                  </span>
                  {row.description && <span className="block truncate text-muted-foreground">{row.description}</span>}
                </span>
                <Switch
                  hideLabel
                  label={t('console.publishNamed', 'Publish {{name}}', row)}
                  value={isPublished(row)}
                  disabled={publish.isPending}
                  onChange={(is_published) => publish.mutate({ id: row.id, is_published })}
                />
                <IconButton
                  size="sm"
                  icon={Pencil}
                  label={t('console.editNamed', 'Edit {{name}}', row)}
                  onClick={() => setEdited(row)}
                />
                <ConfirmDeleteButton
                  id={row.id}
                  label={t('console.deleteNamed', 'Delete {{name}}', row)}
                  busy={remove.isPending}
                  onDelete={(id) => remove.mutate(id)}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {edited && (
        <CollectionDialog
          owner={owner}
          collection={edited === 'new' ? undefined : edited}
          onSaved={refresh}
          onClose={() => setEdited(undefined)}
        />
      )}
    </>
  )
}

type DialogProps = { owner: Catalogue; collection?: TemplateCollection; onSaved: () => void; onClose: () => void }

function CollectionDialog({ owner, collection, onSaved, onClose }: DialogProps) {
  const { t } = useTranslation('papers')
  const [id] = useState(() => collection?.id ?? crypto.randomUUID())
  const { values, field, check } = useForm(
    {
      name: collection?.name ?? '',
      description: collection?.description ?? '',
      category_id: collection?.category_id ?? noCategory,
      visible_from: collection?.visible_from ?? null,
      visible_until: collection?.visible_until ?? null,
      bundle_enabled: collection?.bundle_enabled ?? false,
    },
    ({ name, visible_from, visible_until }) => ({
      name: !name.trim() && t('nameless', 'Give it a name'),
      visible_until:
        endsTooEarly(visible_from, visible_until) && t('templates:endsBefore', 'This is before it appears'),
    }),
  )
  const save = useMutation({
    mutationFn: () => saveTemplateCollection(owner.id, { ...values, id }),
    onSuccess: () => {
      onSaved()
      onClose()
    },
    meta: { failureTitle: t('console.collectionNotSaved', 'The collection could not be saved') },
  })
  return (
    <Dialog
      title={collection ? t('console.editCollection', 'Edit collection') : t('console.newCollection', 'New collection')}
      onClose={onClose}
      action={{
        label: collection
          ? t('common:saveChanges', 'Save changes')
          : t('console.createCollection', 'Create collection'),
        loading: save.isPending,
        onClick: () => check() && save.mutate(),
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} required label={t('name', 'Name')} />
        <TextField {...field('description')} label={t('description', 'Description')} />
        <Select
          {...field('category_id')}
          label={t('console.category', 'Category')}
          options={[
            { value: noCategory, label: t('console.noCategory', 'No category') },
            ...owner.categories.map(({ id, name }) => ({ value: id, label: name })),
          ]}
        />
        <DateTimeSettingField {...field('visible_from')} label={t('templates:shownFrom', 'Appears on')} />
        <DateTimeSettingField {...field('visible_until')} label={t('templates:shownUntil', 'Disappears on')} />
        <Checkbox
          {...field('bundle_enabled')}
          label={t('templates:bundle', 'Its templates belong together')}
          help={t('templates:bundleHelp', 'Such as post, story and banner: people can begin one of each size at once')}
        />
      </div>
    </Dialog>
  )
}
