import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useStockRights } from '~/modules/finance/services/erp/useStockRights'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { currenciesWith } from '~/shared/ui/currencies'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { TextField } from '~/shared/ui/TextField'
import { PriceListSheet } from './PriceListSheet'
import { deleteSetting, listsQuery, placesQuery, saveList, savePlace, type PriceList } from './settingsData'
import { saveStockSettings, stockSettingsQuery } from './stockData'

/** Where goods lie, what customers pay, and whether items are tracked. */
export function StockSettingsScreen() {
  const { t } = useTranslation('erp')
  return (
    <Page
      title={t('settings.title', 'Stock settings')}
      path={<BackToList href="/erp/inventory" />}
      width="form"
      ground="sheet"
    >
      <div className="grid gap-10 pt-4">
        <Tracking />
        <Places />
        <PriceLists />
      </div>
    </Page>
  )
}

function Tracking() {
  const { t } = useTranslation('erp')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { canEdit } = useStockRights()
  const settings = useQuery(stockSettingsQuery(workspaceId))
  const save = useMutation({
    mutationFn: (hasTracking: boolean) => saveStockSettings(workspaceId, hasTracking),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['erp-settings'] }),
    meta: { failureTitle: t('settings.notSaved', 'The setting could not be saved') },
  })
  return (
    <PageSection title={t('tracking', 'Tracking')}>
      <QueryView query={settings} size="panel">
        {(stored) => (
          <Switch
            label={t('settings.tracking', 'Items can have lots, serial numbers and days on which they expire')}
            value={save.isPending ? save.variables : (stored?.has_item_tracking ?? false)}
            disabled={!canEdit}
            onChange={(isOn) => save.mutate(isOn)}
          />
        )}
      </QueryView>
    </PageSection>
  )
}

/** Reads the lists again after something in them has changed. */
function useSettingChange<Input>(change: (input: Input) => Promise<void>) {
  const { t } = useTranslation('erp')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: change,
    onSuccess: () => {
      for (const name of ['erp-inventory-locations', 'erp-price-lists'])
        void queryClient.invalidateQueries({ queryKey: [name] })
    },
    meta: { failureTitle: t('settings.notSaved', 'The setting could not be saved') },
  })
}

/** What is deleted here has no way back. */
function useSettingRemoval(table: 'erp_inventory_locations' | 'erp_price_lists', text: string) {
  const { t } = useTranslation('erp')
  const remove = useSettingChange(deleteSetting)
  return async ({ id, name }: { id: string; name: string }) => {
    const title = t('bills:deleteTitle', 'Delete {{name}}?', { name })
    if (await askToConfirm({ title, text, action: t('common:delete', 'Delete') })) remove.mutate({ table, id })
  }
}

function Places() {
  const { t } = useTranslation('erp')
  const workspaceId = useWorkspaceId()
  const { canEdit } = useStockRights()
  const places = useQuery(placesQuery(workspaceId))
  const save = useSettingChange(savePlace)
  const remove = useSettingRemoval(
    'erp_inventory_locations',
    t('settings.placeGone', 'What lies there stays in stock.'),
  )
  const [isNew, setNew] = useState(false)
  const [name, setName] = useState('')
  const [code, setCode] = useState('')
  const [isTried, setTried] = useState(false)
  return (
    <PageSection
      title={t('settings.places', 'Locations')}
      add={canEdit ? { label: t('settings.addPlace', 'Add location'), onClick: () => setNew(true) } : undefined}
    >
      <QueryView
        query={places}
        size="panel"
        empty={<EmptyLine>{t('settings.noPlaces', 'All goods lie in one place')}</EmptyLine>}
      >
        {(rows) => (
          <ul className="divide-y border-y text-sm">
            {rows.map((place) => (
              <li key={place.id} className="flex min-h-11 items-center gap-3">
                <span className="min-w-0 flex-1 truncate">{place.name}</span>
                <span className="text-muted-foreground">{place.code}</span>
                <Switch
                  hideLabel
                  label={t('settings.inUse', '{{name}} is in use', { name: place.name })}
                  value={place.is_active}
                  disabled={!canEdit}
                  onChange={(is_active) => save.mutate({ ...place, is_active })}
                />
                {canEdit && (
                  <IconButton
                    size="sm"
                    icon={Trash2}
                    label={t('common:delete', 'Delete')}
                    onClick={() => void remove(place)}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {isNew && (
        <CreateDialog
          title={t('settings.newPlace', 'New Location')}
          action={t('settings.addPlace', 'Add location')}
          onCreate={(id) => {
            setTried(true)
            if (!name.trim()) return undefined
            return save.mutateAsync({ id, workspace_id: workspaceId, name: name.trim(), code: code.trim() || null })
          }}
          onAnother={() => {
            setName('')
            setCode('')
          }}
          onClose={() => setNew(false)}
        >
          <TextField
            required
            label={t('name', 'Name')}
            autoComplete="off"
            value={name}
            onChange={setName}
            problem={isTried && !name.trim() ? t('settings.nameless', 'Give it a name') : undefined}
          />
          <TextField label={t('settings.code', 'Code')} autoComplete="off" value={code} onChange={setCode} />
        </CreateDialog>
      )}
    </PageSection>
  )
}

function PriceLists() {
  const { t } = useTranslation('erp')
  const workspaceId = useWorkspaceId()
  const { canEdit } = useStockRights()
  const base = useBaseCurrency()
  const lists = useQuery(listsQuery(workspaceId))
  const save = useSettingChange(saveList)
  const remove = useSettingRemoval(
    'erp_price_lists',
    t('settings.listGone', 'Its prices go as well, and its customers pay the usual ones.'),
  )
  const [isNew, setNew] = useState(false)
  const [opened, setOpened] = useState<PriceList>()
  const [name, setName] = useState('')
  const [currency, setCurrency] = useState(base)
  const [isDefault, setDefault] = useState(false)
  const [isTried, setTried] = useState(false)
  return (
    <PageSection
      title={t('settings.lists', 'Price lists')}
      add={canEdit ? { label: t('settings.addList', 'Add price list'), onClick: () => setNew(true) } : undefined}
    >
      <QueryView
        query={lists}
        size="panel"
        empty={<EmptyLine>{t('settings.noLists', 'Items cost what stands with them')}</EmptyLine>}
      >
        {(rows) => (
          <ul className="divide-y border-y text-sm">
            {rows.map((list) => (
              <li key={list.id} className="flex min-h-11 items-center gap-3">
                <span className="flex min-w-0 flex-1 items-center gap-2">
                  <span className="truncate">{list.name}</span>
                  {list.is_default && <Tag color="blue">{t('settings.usual', 'Usual')}</Tag>}
                </span>
                <span className="text-muted-foreground">{list.currency}</span>
                <Button size="sm" variant="ghost" onClick={() => setOpened(list)}>
                  {t('settings.prices', 'Prices')}
                </Button>
                {canEdit && (
                  <IconButton
                    size="sm"
                    icon={Trash2}
                    label={t('common:delete', 'Delete')}
                    onClick={() => void remove(list)}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {opened && <PriceListSheet list={opened} canEdit={canEdit} onClose={() => setOpened(undefined)} />}
      {isNew && (
        <CreateDialog
          title={t('settings.newList', 'New Price List')}
          action={t('settings.addList', 'Add price list')}
          onCreate={(id) => {
            setTried(true)
            if (!name.trim()) return undefined
            return save.mutateAsync({
              id,
              workspace_id: workspaceId,
              name: name.trim(),
              currency,
              is_default: isDefault,
            })
          }}
          onAnother={() => setName('')}
          onClose={() => setNew(false)}
        >
          <TextField
            required
            label={t('name', 'Name')}
            autoComplete="off"
            value={name}
            onChange={setName}
            problem={isTried && !name.trim() ? t('settings.nameless', 'Give it a name') : undefined}
          />
          <Select
            label={t('currency', 'Currency')}
            options={currenciesWith(base).map((code) => ({ value: code, label: code }))}
            value={currency}
            onChange={setCurrency}
          />
          <Checkbox
            label={t('settings.forAll', 'For customers without a list of their own')}
            value={isDefault}
            onChange={setDefault}
          />
        </CreateDialog>
      )}
    </PageSection>
  )
}
