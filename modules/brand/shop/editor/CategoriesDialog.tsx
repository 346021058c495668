/*
 * Lets an editor add, rename, reorder and delete the headings of one shop. The rows are drawn
 * straight from the categories query, while each kind of edit goes through a useShopChange of its
 * own, with its own error text. Local state holds nothing but unsaved typing: the new name in the
 * dialog, and a draft in each CategoryName. Adding is triggered by Enter or the button, whereas a
 * rename is written when its field loses focus.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import {
  nextOrder,
  orderRows,
  portalCategoriesQuery,
  useShopChange,
  type PortalCategory,
} from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import { SortableRows } from '~/shared/ui/SortableRows'

/** The headings of a shop, in the order in which customers see them. */
export function CategoriesDialog({ shop, onClose }: { shop: SalesPortal; onClose: () => void }) {
  const { t } = useTranslation('salesPortal')
  const { data: categories = [] } = useQuery(portalCategoriesQuery(shop.id))
  const [name, setName] = useState('')
  // Compares without regard to case or outer spaces, so typing " manuals " counts as known when
  // "Manuals" exists. Until the query has loaded, the list is empty and no name counts as known.
  const isKnown = categories.some((one) => one.name.toLowerCase() === name.trim().toLowerCase())
  const add = useShopChange(
    async () => {
      // The name is stored trimmed, in the same form in which isKnown compares it.
      const row = { portal_id: shop.id, workspace_id: shop.workspace_id, name: name.trim() }
      // The position comes from nextOrder over the loaded categories. The client reports a
      // database error in its result by default, so without throwOnError a refused insert would
      // pass as success and submit would clear the field.
      await backendClient
        .from('sales_portal_categories')
        .insert({ ...row, display_order: nextOrder(categories) })
        .throwOnError()
    },
    t('categories.notAdded', 'The category could not be added'),
  )
  const order = useShopChange(
    (ids: string[]) => orderRows('sales_portal_categories', ids),
    t('notOrdered', 'The order could not be changed'),
  )
  const remove = useShopChange(
    (id: string) => deleteRow('sales_portal_categories', id),
    t('categories.notDeleted', 'The category could not be deleted'),
  )
  // The button is disabled for a blank name but not for a known one, and Enter bypasses the button
  // altogether, so both conditions are checked here. The field is emptied on success alone, which
  // keeps the text for another try after a failure.
  const submit = () => {
    if (name.trim() && !isKnown) add.mutate(undefined, { onSuccess: () => setName('') })
  }
  return (
    <Dialog title={t('products.categories', 'Categories')} onClose={onClose}>
      <div className="grid gap-4">
        <SortableRows
          label={t('products.categories', 'Categories')}
          rows={categories}
          nameOf={(one) => one.name}
          onOrder={(ids) => order.mutateAsync(ids)}
        >
          {(category) => (
            <>
              <CategoryName category={category} />
              <IconButton
                icon={Trash2}
                label={t('categories.delete', 'Delete {{name}}', { name: category.name })}
                onClick={() => remove.mutate(category.id)}
              />
            </>
          )}
        </SortableRows>
        <div className="flex items-end gap-2">
          <div className="flex-1">
            <TextField
              label={t('categories.new', 'New category')}
              autoComplete="off"
              maxLength={80}
              problem={isKnown ? t('categories.known', 'This category already exists') : undefined}
              value={name}
              onChange={setName}
              onKeyDown={(event) => {
                if (event.key !== 'Enter') return
                // Keeps the browser from acting on Enter itself, such as by submitting a form
                // around the field.
                event.preventDefault()
                submit()
              }}
            />
          </div>
          <Button icon={Plus} loading={add.isPending} disabled={!name.trim()} onClick={submit}>
            {t('categories.add', 'Add')}
          </Button>
        </div>
      </div>
    </Dialog>
  )
}

/** Its products follow when it gets another name. */
function CategoryName({ category: { id, name } }: { category: PortalCategory }) {
  const { t } = useTranslation('salesPortal')
  // Undefined means that there is no draft and the saved name shows. An empty string is a draft
  // too, which is why the field falls back with ?? and not ||: otherwise the old name would jump
  // back as soon as someone cleared it.
  const [typed, setTyped] = useState<string>()
  const rename = useShopChange(
    (next: string) => changeRow('sales_portal_categories', id, { name: next }),
    t('categories.notRenamed', 'The category could not be renamed'),
  )
  // With "Manuals" saved, leaving " Guides " writes "Guides", while "Manuals " or blanks write
  // nothing and drop the draft. During a rename the draft stays visible. It is dropped on success
  // and failure alike, so a failed rename shows the saved name again.
  const leave = () => {
    const next = typed?.trim()
    if (next && next !== name) rename.mutate(next, { onSettled: () => setTyped(undefined) })
    else setTyped(undefined)
  }
  // The data-saved attribute is there only while no draft exists. React omits an undefined
  // attribute but would write false out as text, and a selector for its mere presence would still
  // match that.
  return (
    <div data-saved={typed === undefined || undefined} className="min-w-0 flex-1">
      <TextField
        hideLabel
        label={t('categories.name', 'Name of the category {{name}}', { name })}
        autoComplete="off"
        maxLength={80}
        value={typed ?? name}
        onChange={setTyped}
        onBlur={leave}
      />
    </div>
  )
}
