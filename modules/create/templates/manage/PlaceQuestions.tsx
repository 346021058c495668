import { useMutation } from '@tanstack/react-query'
import { House } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { deleteTemplateCollection } from '~/shared/drawing/templates/templateCollections'
import { deleteRow } from '~/shared/records/changeRow'
import { useForm } from '~/shared/records/useForm'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderChoice } from '~/shared/ui/FolderChoice'
import { TextField } from '~/shared/ui/TextField'
import { CollectionSheet } from './CollectionSheet'
import { filledNames, NamesField, namesOf } from './NamesField'
import type { ManagedPlaces } from './useManagedPlaces'
import { type TemplateMoves, useRefreshTemplates } from './useTemplateMoves'

/** What is asked about a category or a collection. Without an id it is a new one. */
export type PlaceQuestion =
  | { ask: 'category'; id?: string; parentId?: string }
  | { ask: 'collection'; id?: string; categoryId?: string }
  | { ask: 'place'; id: string }
  | { ask: 'delete'; id: string; name: string; isCollection: boolean }

type Props = { places: ManagedPlaces; moves: TemplateMoves; question: PlaceQuestion; onClose: () => void }

export function PlaceQuestions({ places, moves, question, onClose }: Props) {
  if (question.ask === 'category') return <CategoryDialog {...{ places, question, onClose }} />
  if (question.ask === 'collection') return <CollectionSheet key={question.id} {...{ places, question, onClose }} />
  if (question.ask === 'place') return <PlaceDialog {...{ places, moves, id: question.id, onClose }} />
  return <DeletePlace {...{ places, question, onClose }} />
}

type Asked<Ask> = { places: ManagedPlaces; question: Extract<PlaceQuestion, { ask: Ask }>; onClose: () => void }

function CategoryDialog({ places: { workspaceId, categories, open }, question, onClose }: Asked<'category'>) {
  const { t } = useTranslation('templates')
  const refresh = useRefreshTemplates()
  const known = categories.data?.find(({ id }) => id === question.id)
  // Sent again, it is still the same.
  const [id] = useState(() => question.id ?? crypto.randomUUID())
  const { values, field, check } = useForm({ name: known?.name ?? '', names: namesOf(known?.names) }, ({ name }) => ({
    name: !name.trim() && t('nameMissing', 'Give it a name'),
  }))
  const save = useMutation({
    mutationFn: async () => {
      const wish = {
        p_id: id,
        p_workspace_id: workspaceId,
        p_name: values.name.trim(),
        p_names: filledNames(values.names),
        p_parent_id: question.parentId,
      }
      await backendClient.rpc('save_template_category', wish).throwOnError()
      await refresh()
    },
    onSuccess: () => {
      onClose()
      if (!known) open(id)
    },
    meta: { failureTitle: t('categoryNotSaved', 'The category could not be saved') },
  })
  return (
    <Dialog
      size="sm"
      title={known ? t('renameCategory', 'Rename category') : t('newCategory', 'New category')}
      onClose={onClose}
      action={{
        label: known ? t('rename', 'Rename') : t('createCategory', 'Create category'),
        loading: save.isPending,
        onClick: () => check() && save.mutate(),
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />
        <h3 className="mt-1 text-sm font-semibold">{t('otherNames', 'Its name in other languages')}</h3>
        <NamesField {...field('names')} />
      </div>
    </Dialog>
  )
}

type PlaceProps = { places: ManagedPlaces; moves: TemplateMoves; id: string; onClose: () => void }

/** The same as pulling it there, for the keyboard and for phones. */
function PlaceDialog({ places: { categories, collections }, moves: { arrange }, id, onClose }: PlaceProps) {
  const { t } = useTranslation('templates')
  const rows = categories.data ?? []
  const category = rows.find((one) => one.id === id)
  const collection = collections.data?.find((one) => one.id === id)
  const placeId = category ? category.parent_id : (collection?.category_id ?? null)
  const [chosen, setChosen] = useState<string | null>()
  return (
    <Dialog
      size="sm"
      title={t('movePlace', 'Move “{{name}}”', { name: category?.name ?? collection?.name })}
      onClose={onClose}
      action={{
        label: t('move', 'Move'),
        disabled: chosen === undefined,
        onClick: () => {
          arrange.mutate({ id, categoryId: chosen ?? null })
          onClose()
        },
      }}
    >
      <FolderChoice
        folders={rows}
        top={{ name: t('noCategory', 'No category'), icon: House }}
        movingId={id}
        placeId={placeId}
        chosen={chosen}
        onChoose={setChosen}
      />
    </Dialog>
  )
}

function DeletePlace({ places, question: { id, name, isCollection }, onClose }: Asked<'delete'>) {
  const { t } = useTranslation('templates')
  const refresh = useRefreshTemplates()
  const remove = useMutation({
    mutationFn: () => (isCollection ? deleteTemplateCollection(id) : deleteRow('workspace_template_categories', id)),
    onSuccess: () => {
      onClose()
      if (places.places.some((place) => place.id === id)) places.open('')
    },
    onSettled: refresh,
    meta: { failureTitle: t('placeNotDeleted', '“{{name}}” could not be deleted', { name }) },
  })
  return (
    <ConfirmDialog
      title={t('deletePlace', 'Delete “{{name}}”?', { name })}
      text={
        isCollection
          ? t('deleteCollectionText', 'Its templates stay, in no collection. This cannot be undone.')
          : t('deleteCategoryText', 'Categories below it go, too. Collections and templates stay.')
      }
      action={t('common:delete', 'Delete')}
      danger
      loading={remove.isPending}
      onConfirm={() => remove.mutate()}
      onClose={onClose}
    />
  )
}
