import { plainDigits } from '~/packages/core/languages/plainDigits'
import { useQuery } from '@tanstack/react-query'
import { Printer } from 'lucide-react'
import { useState } from 'react'
import { usePrintTables } from '~/modules/retail/services/store/usePrintTables'
import { useQrTables } from '~/modules/retail/services/store/useQrTables'
import { useTakeTableOrders } from '~/modules/retail/services/store/useTakeTableOrders'
import { tablesQuery } from '~/modules/retail/services/tablesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import type { StepProps } from './stepProps'

/** The tables at which guests order, each with a code of its own. */
export function TablesStep({ venue, store }: StepProps) {
  const { t } = useTranslation('ordering')
  const [count, setCount] = useState('')
  const query = useQuery(tablesQuery(venue.workspace_id, venue.id))
  const create = useQrTables(venue)
  const print = usePrintTables(venue)
  const takeOrders = useTakeTableOrders(venue, store)
  return (
    <>
      <p className="mt-2 text-muted-foreground">
        {t(
          'storefront.wizard.tablesText',
          'Guests scan the code on their table, and their order is brought there. If you have no tables, just continue.',
        )}
      </p>
      <form
        noValidate
        className="mt-6 flex items-end gap-2"
        onSubmit={(event) => {
          event.preventDefault()
          create.mutate(count, {
            onSuccess: (made) => {
              setCount('')
              if (made !== undefined) takeOrders()
            },
          })
        }}
      >
        <div className="w-40">
          <TextField
            label={t('storefront.wizard.tableCount', 'How many more?')}
            inputMode="numeric"
            value={count}
            onChange={(typed) => setCount(plainDigits(typed).replace(/\D/g, '').slice(0, 3))}
          />
        </div>
        <Button type="submit" loading={create.isPending}>
          {t('storefront.wizard.makeTables', 'Make tables')}
        </Button>
      </form>
      <QueryView query={query} size="panel">
        {(tables) =>
          tables.length > 0 && (
            <div className="mt-6 flex flex-wrap items-center gap-4 rounded-lg border bg-card p-4">
              <p className="flex-1">
                {t('storefront.wizard.haveTables', '{{count}} tables', {
                  count: tables.length,
                  defaultValue_one: '{{count}} table',
                })}
              </p>
              <Button
                icon={Printer}
                loading={false}
                onClick={() => {
                  takeOrders()
                  return print(tables)
                }}
              >
                {t('codes.printAll', 'Print all codes')}
              </Button>
            </div>
          )
        }
      </QueryView>
    </>
  )
}
