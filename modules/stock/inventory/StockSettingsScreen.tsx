import { useMutation, useQuery, useQueryClient, type UseQueryResult } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { locationsQuery, priceListsQuery } from '~/modules/stock/services/erp/stockLists'
import { useStockRights } from '~/shared/stock/useStockRights'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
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
import { deleteSetting, saveList, savePlace, type PriceList } from './settingsData'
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

type ListProps<Row> = {
  title: string
  query: UseQueryResult<Row[]>
  empty: string
  /** "Add location" */
  add: string
  row: (row: Row) => ReactNode
  onRemove: (row: Row) => void
  dialog: (onClose: () => void) => ReactNode
}

/** What there is of a kind, with the ways to add to it and to take out of it. */
function SettingList<Row extends { id: string }>({ title, query, empty, add, row, onRemove, dialog }: ListProps<Row>) {
  const { t } = useTranslation('erp')
  const { canEdit } = useStockRights()
  const [isNew, setNew] = useState(false)
  return (
    <PageSection title={title} add={canEdit ? { label: add, onClick: () => setNew(true) } : undefined}>
      <QueryView query={query} size="panel" empty={<EmptyLine>{empty}</EmptyLine>}>
        {(rows) => (
          <ul className="divide-y border-y text-sm">
            {rows.map((one) => (
              <li key={one.id} className="flex min-h-11 items-center gap-3">
                {row(one)}
                {canEdit && (
                  <IconButton
                    size="sm"
                    icon={Trash2}
                    label={t('common:delete', 'Delete')}
                    onClick={() => onRemove(one)}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {isNew && dialog(() => setNew(false))}
    </PageSection>
  )
}

function Places() {
  const { t } = useTranslation('erp')
  const { canEdit } = useStockRights()
  const save = useSettingChange(savePlace)
  const remove = useSettingRemoval(
    'erp_inventory_locations',
    t('settings.placeGone', 'What is stored there stays in stock.'),
  )
  return (
    <SettingList
      title={t('settings.places', 'Locations')}
      query={useQuery(locationsQuery(useWorkspaceId()))}
      empty={t('settings.noPlaces', 'All goods are in one place')}
      add={t('settings.addPlace', 'Add location')}
      row={(place) => (
        <>
          <span className="min-w-0 flex-1 truncate">{place.name}</span>
          <span className="text-muted-foreground">{place.code}</span>
          <Switch
            hideLabel
            label={t('settings.inUse', '{{name}} is in use', { name: place.name })}
            value={place.is_active}
            disabled={!canEdit}
            onChange={(is_active) => save.mutate({ ...place, is_active })}
          />
        </>
      )}
      onRemove={(place) => void remove(place)}
      dialog={(onClose) => <NewPlace onClose={onClose} />}
    />
  )
}

function NewPlace({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('erp')
  const workspace_id = useWorkspaceId()
  const save = useSettingChange(savePlace)
  const [code, setCode] = useState('')
  return (
    <NewSetting
      title={t('settings.newPlace', 'New Location')}
      action={t('settings.addPlace', 'Add location')}
      onCreate={(named) => save.mutateAsync({ ...named, workspace_id, code: code.trim() || null })}
      onAnother={() => setCode('')}
      onClose={onClose}
    >
      <TextField label={t('settings.code', 'Code')} autoComplete="off" value={code} onChange={setCode} />
    </NewSetting>
  )
}

function PriceLists() {
  const { t } = useTranslation('erp')
  const { canEdit } = useStockRights()
  const remove = useSettingRemoval(
    'erp_price_lists',
    t('settings.listGone', 'Its prices are deleted as well, and its customers pay the usual ones.'),
  )
  const save = useSettingChange(saveList)
  const [opened, setOpened] = useState<PriceList>()
  return (
    <>
      <SettingList
        title={t('settings.lists', 'Price lists')}
        query={useQuery(priceListsQuery(useWorkspaceId()))}
        empty={t('settings.noLists', 'Every customer pays the price of the item')}
        add={t('settings.addList', 'Add price list')}
        row={(list) => (
          <>
            <span className="flex min-w-0 flex-1 items-center gap-2">
              <span className="truncate">{list.name}</span>
              {list.is_default && <Tag color="blue">{t('settings.usual', 'Usual')}</Tag>}
            </span>
            <span className="text-muted-foreground">{list.currency}</span>
            <Button size="sm" variant="ghost" onClick={() => setOpened(list)}>
              {t('settings.prices', 'Prices')}
            </Button>
          </>
        )}
        onRemove={(list) => void remove(list)}
        dialog={(onClose) => <NewPriceList onClose={onClose} />}
      />
      {opened && (
        <PriceListSheet
          list={opened}
          canEdit={canEdit}
          onUsual={(is_default) => {
            setOpened({ ...opened, is_default })
            save.mutate({ ...opened, is_default }, { onError: () => setOpened(opened) })
          }}
          onClose={() => setOpened(undefined)}
        />
      )}
    </>
  )
}

function NewPriceList({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('erp')
  const workspace_id = useWorkspaceId()
  const base = useBaseCurrency()
  const save = useSettingChange(saveList)
  const [currency, setCurrency] = useState(base)
  const [is_default, setDefault] = useState(false)
  return (
    <NewSetting
      title={t('settings.newList', 'New Price List')}
      action={t('settings.addList', 'Add price list')}
      onCreate={(named) => save.mutateAsync({ ...named, workspace_id, currency, is_default })}
      onClose={onClose}
    >
      <Select
        label={t('currency', 'Currency')}
        options={currenciesWith(base).map((code) => ({ value: code, label: code }))}
        value={currency}
        onChange={setCurrency}
      />
      <Checkbox
        label={t('settings.forAll', 'For customers without a list of their own')}
        value={is_default}
        onChange={setDefault}
      />
    </NewSetting>
  )
}

type NewProps = {
  title: string
  action: string
  onCreate: (named: { id: string; name: string }) => Promise<unknown>
  onAnother?: () => void
  onClose: () => void
  children: ReactNode
}

/** Asks for a name, and for what else belongs to it. */
function NewSetting({ title, action, onCreate, onAnother, onClose, children }: NewProps) {
  const { t } = useTranslation('erp')
  const form = useForm({ name: '' }, ({ name }) => ({ name: !name.trim() && t('settings.nameless', 'Give it a name') }))
  return (
    <CreateDialog
      title={title}
      action={action}
      form={form}
      onCreate={(id) => onCreate({ id, name: form.values.name.trim() })}
      onAnother={() => {
        form.reset()
        onAnother?.()
      }}
      onClose={onClose}
    >
      <TextField {...form.field('name')} required label={t('name', 'Name')} />
      {children}
    </CreateDialog>
  )
}
