/*
 * Shows the suppliers of a venue in a sheet and lets staff with the stock right add or edit them
 * in place. SuppliersSheet decides which single form is open and whether something was typed into
 * it; SupplierForm holds the values and saves them. A new supplier goes through addSupplier, an
 * existing one through a change of its row, and either way the form reports back through onDone,
 * which closes it.
 */
import { callLink } from '~/shared/ui/contactLinks'
import { useMutation, useQuery } from '@tanstack/react-query'
import { Contact, Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { TextField } from '~/shared/ui/TextField'
import { suppliersQuery, type Supplier } from './stockData'
import { usePurchasing } from './useStockActs'

/** From whom the venue buys, and how to reach them. */
export function SuppliersSheet({ venue, onClose }: { venue: Venue; onClose: () => void }) {
  const { t } = useTranslation('shop')
  const query = useQuery(suppliersQuery(venue))
  const mayEdit = useStaffRights(venue).may('stock_edit')
  // Undefined means no form, 'new' the empty one above the list, and a supplier the one that takes
  // the place of its row. Rows are compared by id, so the form stays in place when a refetch
  // brings new objects.
  const [edited, setEdited] = useState<Supplier | 'new'>()
  const [isFilled, setFilled] = useState(false)
  // Switching or closing a form also forgets that something was typed; otherwise the sheet would
  // still count as filled with no entry left in it.
  const open = (next: typeof edited) => {
    setEdited(next)
    setFilled(false)
  }
  // Both places that show a form share these props, so each closes and marks the sheet as filled
  // in the same way.
  const form = { venue, onDone: () => open(undefined), onType: () => setFilled(true) }
  // The form for a new supplier stands outside QueryView, so it can be used while the list is
  // still empty. The empty state then gives way to an empty fragment, so that it does not show
  // beneath the form.
  return (
    <Sheet
      title={t('suppliers.title', 'Suppliers')}
      onClose={onClose}
      isFilled={isFilled}
      actions={
        mayEdit && <IconButton icon={Plus} label={t('suppliers.new', 'New supplier')} onClick={() => open('new')} />
      }
    >
      {edited === 'new' && <SupplierForm key="new" {...form} />}
      <QueryView
        query={query}
        errorTitle={t('suppliers.failed', 'The suppliers could not be loaded')}
        size="panel"
        empty={
          edited ? (
            <></>
          ) : (
            <EmptyState
              icon={Contact}
              size="panel"
              title={t('suppliers.empty', 'No suppliers yet')}
              actions={
                mayEdit && (
                  <Button variant="primary" onClick={() => open('new')}>
                    {t('suppliers.new', 'New supplier')}
                  </Button>
                )
              }
            />
          )
        }
      >
        {(suppliers) => (
          <ul className="divide-y">
            {suppliers.map((supplier) =>
              edited !== 'new' && edited?.id === supplier.id ? (
                <li key={supplier.id}>
                  <SupplierForm {...form} supplier={supplier} />
                </li>
              ) : (
                <li key={supplier.id} className="flex min-h-14 items-center gap-3 px-4 py-2 text-sm">
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{supplier.name}</span>
                    <span className="flex flex-wrap gap-x-3 text-muted-foreground">
                      {supplier.email && (
                        <a href={`mailto:${supplier.email}`} className="hover:underline">
                          {supplier.email}
                        </a>
                      )}
                      {supplier.phone && (
                        <a href={callLink(supplier.phone)} className="hover:underline">
                          {formatPhoneForDisplay(supplier.phone)}
                        </a>
                      )}
                    </span>
                  </span>
                  {mayEdit && (
                    <IconButton
                      icon={Pencil}
                      label={t('suppliers.edit', 'Edit {{name}}', { name: supplier.name })}
                      onClick={() => open(supplier)}
                    />
                  )}
                </li>
              ),
            )}
          </ul>
        )}
      </QueryView>
    </Sheet>
  )
}

/**
 * Without a supplier the form adds one, with a supplier it edits that one.
 */
type FormProps = { venue: Venue; supplier?: Supplier; onType: () => void; onDone: () => void }

function SupplierForm({ venue, supplier, onType, onDone }: FormProps) {
  const { t } = useTranslation('shop')
  const refresh = useTableRefresh()
  // The id is fixed when the form mounts. Pressing the button again after a failed attempt
  // therefore sends the same id, not that of a second supplier.
  const [id] = useState(() => supplier?.id ?? crypto.randomUUID())
  const { addSupplier } = usePurchasing(venue)
  // Null columns become empty strings, as the text fields need a string to start from.
  const start = { name: supplier?.name ?? '', email: supplier?.email ?? '', phone: supplier?.phone ?? '' }
  // The rule gives false for a good name and the message for a blank one; a name of spaces alone
  // counts as blank.
  const form = useForm(start, ({ name }) => ({ name: !name.trim() && t('nameless', 'Enter a name') }))
  // The first and the present values go through the same columnsOf before they are compared. Both
  // names are trimmed there, so 'Acme' against 'Acme ' is no change.
  const change = useMutation({
    mutationFn: () => {
      const columnsOf = (values: typeof start) => ({ ...writtenValues(values), name: values.name.trim() })
      return changeRow('epos_suppliers', id, changesOf(columnsOf(form.values), columnsOf(form.first)))
    },
    // Orders are refreshed too, because they are read together with the name of their supplier.
    // The mutation stays pending until the refresh is done, so the button keeps loading and the
    // form closes over a list that has been refreshed.
    onSuccess: async () => {
      await refresh('epos_suppliers', 'epos_purchase_orders')
      onDone()
    },
  })
  // Nothing is sent while the check fails. The id goes along with a new supplier, since it was
  // made here and not by the database.
  const save = () => {
    if (!form.check()) return
    if (supplier) change.mutate()
    else addSupplier.mutate({ id, ...form.values }, { onSuccess: onDone })
  }
  // Changes in the fields bubble up to the form, so one handler is enough to notice typing.
  return (
    <form
      className="grid gap-3 border-b bg-muted/40 p-4"
      onChange={onType}
      onSubmit={(event) => {
        // Keeps the browser from submitting the form itself, which would reload the page.
        event.preventDefault()
        save()
      }}
    >
      <TextField label={t('name', 'Name')} required {...form.field('name')} />
      <div className="grid gap-3 sm:grid-cols-2">
        <TextField label={t('email', 'Email')} type="email" {...form.field('email')} />
        <PhoneField label={t('phone', 'Phone')} {...form.field('phone')} />
      </div>
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onDone}>
          {t('cancel', 'Cancel')}
        </Button>
        <Button type="submit" variant="primary" loading={change.isPending || addSupplier.isPending}>
          {supplier ? t('save', 'Save') : t('suppliers.add', 'Add supplier')}
        </Button>
      </div>
    </form>
  )
}
