/*
 * Collects where a sale is to wait, on a table, under a name or both, and hands that to `onPark`
 * as one `Place`. The choices live in local state until the button is pressed. The button rests
 * while there is neither a table nor a name. The dialog shows itself busy while the promise of
 * `onPark` is open, but leaves closing to its parent.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { tablesQuery } from '~/modules/retail/services/tablesData'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'

/**
 * `tableId` is null when the sale waits under a name alone. `name` is trimmed and may be empty,
 * but then there is a table.
 */
export type Place = { tableId: string | null; name: string; isUrgent: boolean }

type Props = {
  workspaceId: string
  venueId: string
  /** Of the customer, if there is one. */
  name: string
  /** Whether the kitchen gets anything of it. */
  hasDishes: boolean
  /**
   * Has to return a promise, since its end is what frees the button again.
   */
  onPark: (place: Place) => Promise<unknown>
  onClose: () => void
}

/** Leaves a sale on a table or under a name. */
export function ParkDialog({ workspaceId, venueId, name: known, hasDishes, onPark, onClose }: Props) {
  const { t } = useTranslation('retail')
  // Until the tables are there, or where a venue has none, the list is empty and the whole table
  // choice is left out. A name is then the one way to park.
  const { data: tables = [] } = useQuery(tablesQuery(workspaceId, venueId))
  const [tableId, setTableId] = useState<string | null>(null)
  // Starts with the customer's name and belongs to the field from then on: a later change of the
  // prop doesn't overwrite what was typed.
  const [name, setName] = useState(known)
  // Its switch shows only when there are dishes, so a sale without them is parked as not urgent.
  const [isUrgent, setUrgent] = useState(false)
  const [isBusy, setBusy] = useState(false)
  // Busy is set before the call, so the button already shows it while the sale is being stored.
  // `finally` resets it after success and failure alike; after a failure the choices are still
  // there to try again.
  const park = () => {
    setBusy(true)
    void onPark({ tableId, name: name.trim(), isUrgent }).finally(() => setBusy(false))
  }
  // Pressing the chosen table once more sets `tableId` back to null. If the name is blank too, the
  // button goes back to rest.
  return (
    <Dialog
      title={t('parkSale', 'Park sale')}
      text={hasDishes ? t('parkKitchen', 'The kitchen starts on it right away') : undefined}
      onClose={onClose}
      action={{ label: t('parkSale', 'Park sale'), onClick: park, loading: isBusy, disabled: !tableId && !name.trim() }}
    >
      <div className="grid gap-4">
        {tables.length > 0 && (
          <fieldset>
            <legend className="mb-1.5 text-sm font-medium">{t('table', 'Table')}</legend>
            <div className="grid grid-cols-[repeat(auto-fill,minmax(56px,1fr))] gap-2">
              {tables.map((table) => (
                <button
                  key={table.id}
                  type="button"
                  aria-pressed={table.id === tableId}
                  aria-label={table.name}
                  onClick={() => setTableId(table.id === tableId ? null : table.id)}
                  className={classes(
                    'touch-active tnum h-14 rounded-md text-lg font-medium',
                    table.id === tableId
                      ? 'bg-primary-soft text-primary-text ring-2 ring-primary'
                      : 'border border-input/70 bg-card shadow-xs',
                  )}
                >
                  {table.table_number}
                </button>
              ))}
            </div>
          </fieldset>
        )}
        <TextField
          label={t('underName', 'Name')}
          help={tableId ? undefined : t('underNameHelp', 'So that you find the sale again')}
          value={name}
          onChange={setName}
        />
        {hasDishes && <Switch label={t('urgent', 'Urgent')} value={isUrgent} onChange={setUrgent} />}
      </div>
    </Dialog>
  )
}
