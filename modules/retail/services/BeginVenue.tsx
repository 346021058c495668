import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Store } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { exampleWords } from '~/modules/retail/services/exampleWords'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { backendClient } from '~/packages/db/backendClient'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { currenciesWith } from '~/shared/ui/currencies'

/** What the pages of the shop show before there is a venue. */
export function BeginVenue() {
  const { t } = useTranslation('retail')
  const { canAccess } = useModuleAccess()
  const [isOpen, setOpen] = useState(false)
  const mayBegin = canAccess('retail', 'contribute')
  return (
    <>
      <EmptyState
        icon={Store}
        title={t('begin.title', 'Start your shop')}
        text={
          mayBegin
            ? t('begin.text', 'A venue has its own menu, tables, staff and tills')
            : t('begin.closed', 'Somebody who may sell has to create a venue first')
        }
        actions={
          mayBegin && (
            <Button variant="primary" onClick={() => setOpen(true)}>
              {t('begin.action', 'New venue')}
            </Button>
          )
        }
      />
      {isOpen && <VenueDialog onClose={() => setOpen(false)} />}
    </>
  )
}

export function VenueDialog({ onClose, onBegun }: { onClose: () => void; onBegun?: (id: string) => void }) {
  const { t } = useTranslation('retail')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const usual = useWorkspaceCurrency()
  const [id] = useState(() => crypto.randomUUID())
  const form = useForm({ name: '', currency: usual ?? 'EUR', pin: '', hasExample: false }, ({ name, pin }) => ({
    name: !name.trim() && t('begin.nameless', 'Enter a name'),
    pin: pin.length < 4 && t('begin.pinless', 'Choose four digits'),
  }))
  const begin = useMutation({
    mutationFn: async () => {
      const { name, currency, pin, hasExample } = form.values
      await backendClient
        .rpc('begin_venue', {
          p_id: id,
          p_workspace_id: workspaceId,
          p_name: name,
          p_currency: currency,
          p_pin: pin,
          p_has_example: hasExample,
          p_words: exampleWords(t),
        })
        .throwOnError()
      await queryClient.invalidateQueries({ queryKey: ['epos-venues'] })
    },
    onSuccess: () => {
      onBegun?.(id)
      onClose()
    },
  })
  return (
    <Dialog
      title={t('begin.action', 'New venue')}
      onClose={onClose}
      action={{
        label: t('begin.create', 'Create venue'),
        onClick: () => form.check() && begin.mutate(),
        loading: begin.isPending,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField label={t('begin.name', 'Name')} required {...form.field('name')} />
        <Select
          label={t('begin.currency', 'Currency')}
          options={currenciesWith(form.values.currency).map((code) => ({ value: code, label: code }))}
          {...form.field('currency')}
        />
        <OneTimeCode
          label={t('begin.pin', 'Your PIN at the counter')}
          help={t('begin.pinHelp', 'Four digits that open the counter for you')}
          length={4}
          required
          {...form.field('pin')}
        />
        <div className="sm:col-span-2">
          <Switch
            label={t('begin.example', 'With an example')}
            help={t('begin.exampleHelp', 'Menu, tables and five staff with the PINs 2101 to 2105, to try everything')}
            {...form.field('hasExample')}
          />
        </div>
      </div>
    </Dialog>
  )
}
