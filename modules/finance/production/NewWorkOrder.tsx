import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { ItemPicker } from '~/modules/finance/services/erp/ItemPicker'
import { useRefreshStock } from '~/modules/finance/services/erp/useStockRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { workList } from './production'
import { insertWorkOrder, recipeQuery } from './productionData'

/** What is to be made, and how much. `?item=` and `?quantity=` begin with what is missing. */
export function NewWorkOrder({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('erp')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const refresh = useRefreshStock()
  const [params] = useSearchParams()
  const [id] = useState(() => crypto.randomUUID())
  const [picked, setPicked] = useState<Option | null>()
  const [quantity, setQuantity] = useState<number | null>(Number(params.get('quantity')) || 1)
  const [due, setDue] = useState<string | null>(null)
  const [isTried, setTried] = useState(false)
  const wanted = useQuery(recipeQuery(workspaceId, params.get('item') ?? ''))
  const suggested = wanted.data ? { value: wanted.data.item.id, label: wanted.data.item.name } : null
  const item = picked === undefined ? suggested : picked
  const { data: recipe } = useQuery(recipeQuery(workspaceId, item?.value ?? ''))
  const hasNoRecipe = item !== null && recipe && !recipe.bom
  const create = useMutation({
    mutationFn: () =>
      insertWorkOrder({ id, workspace_id: workspaceId, item_id: item!.value, quantity: quantity!, due_date: due }),
    onSuccess: () => {
      refresh()
      void navigate(`${workList.href}/${id}`)
    },
    meta: { failureTitle: t('workOrders.notCreated', 'The work order could not be created') },
  })
  const submit = () => {
    setTried(true)
    if (item && quantity) create.mutate()
  }
  return (
    <Dialog
      title={t('workOrders.newTitle', 'New Work Order')}
      action={{ label: t('workOrders.create', 'Create work order'), onClick: submit, loading: create.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <ItemPicker
            required
            label={t('workOrders.what', 'What is made')}
            value={item}
            onChange={setPicked}
            problem={isTried && !item ? t('workOrders.noItem', 'Choose an item') : undefined}
          />
          {hasNoRecipe && (
            <p className="mt-1.5 text-xs text-orange-text">
              {t('workOrders.noRecipe', 'It has no bill of materials: nothing will be taken out of stock for it')}
            </p>
          )}
        </div>
        <NumberField
          required
          label={t('quantity', 'Quantity')}
          min={0}
          decimals={4}
          value={quantity}
          onChange={setQuantity}
          problem={isTried && !quantity ? t('noCount', 'Enter how many there are') : undefined}
        />
        <DatePicker label={t('due', 'Due')} value={due} onChange={setDue} />
      </div>
    </Dialog>
  )
}
