/*
 * Lists the fields of the workspace with their kind and source, and lets those with the right to
 * contribute add, edit and delete them. The rows come from one query, and one piece of state
 * decides whether the dialog is open and for which field. The dialog does its own saving and
 * refreshing, while deletion is done here, after a question. Without the right, the same list
 * appears without buttons or menus.
 */
import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Plus, TextCursorInput, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { HubFrame } from '~/modules/brand/hub/HubFrame'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonText } from '~/packages/db/jsonObject'
import { type BrandPlaceholder, isFreeInput, kindOfField } from '~/shared/brand/placeholders'
import { deletePlaceholder, placeholdersKey, placeholdersQuery } from '~/shared/brand/placeholdersData'
import { kindLooks } from '~/shared/merging/kindLooks'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { FieldDialog } from './FieldDialog'
import { portraitField, profileFields } from './profileFields'

/** Where the value of a field comes from, in words. */
function useSourceWords() {
  const { t } = useTranslation('brand')
  // The order of the tests counts: free input is asked first, and what is left after the brand is
  // taken as profile, which is also how the dialog reads a stored field.
  return (field: BrandPlaceholder): string => {
    if (isFreeInput(field)) return t('fields.typed', 'Each person fills it in')
    if (field.source_type === 'brand_asset') return t('fields.ofBrand', 'The brand')
    const wanted = jsonText(field.binding.profile_field_id)
    // The portrait is looked for along with the written parts. For 'job_title' the words are those
    // for the profile, a colon and the job title; for an empty or unknown value they stay at the
    // profile alone.
    const known = [...profileFields, portraitField].find(({ value }) => value === wanted)
    const profile = t('fields.ofProfile', 'Their profile')
    return known ? `${profile}${colon()}${t(known.label.key, known.label.english)}` : profile
  }
}

/** What the templates of the workspace may ask for, and who or what answers. */
export function FieldsSection() {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // Decides on the add buttons in the header and in the empty view, and on the menu of each row.
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const query = useQuery(placeholdersQuery(workspaceId))
  const wordsOf = useSourceWords()
  // Undefined means closed, an empty object a new field, and an object with a field an edit. The
  // field's id is the key of the dialog, because the dialog takes its start values only when it
  // first appears; another key makes it start afresh.
  const [opened, setOpened] = useState<{ field?: BrandPlaceholder }>()
  const remove = useMutation({
    mutationFn: deletePlaceholder,
    // Runs after a failure too, so that the list shows again what is really stored.
    onSettled: () => queryClient.invalidateQueries({ queryKey: placeholdersKey(workspaceId) }),
    meta: { failureTitle: t('fields.notDeleted', 'The field could not be deleted') },
  })
  // Takes the whole field, since the question names it, while the deletion needs only the id.
  const askToDelete = async ({ id, name }: BrandPlaceholder) => {
    const question = {
      title: t('fields.deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t(
        'fields.deleteText',
        'Templates that ask for it continue to do so. What people entered there is deleted.',
      ),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    // Nothing is sent unless the person agrees. The deletion itself is not awaited, so this ends
    // as soon as it has been started.
    if (await askToConfirm(question)) remove.mutate(id)
  }
  const add = t('fields.new', 'New field')
  return (
    <HubFrame
      section="fields"
      actions={canEdit && <HeaderButton icon={Plus} label={add} onClick={() => setOpened({})} />}
    >
      <div className="min-h-0 flex-1 overflow-y-auto px-4 py-6 md:px-6">
        <QueryView
          query={query}
          errorTitle={t('fields.failed', 'The fields could not be loaded')}
          empty={
            <EmptyState
              icon={TextCursorInput}
              title={t('fields.none', 'No fields yet')}
              text={t(
                'fields.noneText',
                'Name what templates ask for, such as opening hours, and everybody answers only once',
              )}
              actions={canEdit && <Button onClick={() => setOpened({})}>{add}</Button>}
            />
          }
        >
          {(fields) => (
            <ul aria-label={t('sections.fields', 'Fields')} className="max-w-page divide-y">
              {fields.map((field) => {
                // The look is found by the kind that the field stands for and not by its stored
                // kind, so a row has the same icon as that kind has in the dialog.
                const { icon: Icon, one } = kindLooks[kindOfField(field)]
                return (
                  <li key={field.id} className="flex min-h-14 items-center gap-3 py-2">
                    <Icon size={18} aria-label={t(one.key, one.english)} className="shrink-0 text-muted-foreground" />
                    <span className="min-w-0 flex-1">
                      <span className="block truncate text-sm font-medium">{field.name}</span>
                      <span className="block truncate text-xs text-muted-foreground">{wordsOf(field)}</span>
                    </span>
                    {canEdit && (
                      <MoreMenu
                        name={field.name}
                        entries={[
                          {
                            label: t('fields.edit', 'Edit field'),
                            icon: Pencil,
                            onSelect: () => setOpened({ field }),
                          },
                          {
                            label: t('common:delete', 'Delete'),
                            icon: Trash2,
                            danger: true,
                            // The menu does not wait for the answer; void marks the promise as
                            // left alone on purpose.
                            onSelect: () => void askToDelete(field),
                          },
                        ]}
                      />
                    )}
                  </li>
                )
              })}
            </ul>
          )}
        </QueryView>
      </div>
      {opened && <FieldDialog key={opened.field?.id} field={opened.field} onClose={() => setOpened(undefined)} />}
    </HubFrame>
  )
}
