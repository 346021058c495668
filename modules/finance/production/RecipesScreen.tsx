import { useQuery } from '@tanstack/react-query'
import { BookOpenText, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate } from 'react-router'
import { ItemPicker } from '~/modules/finance/services/erp/ItemPicker'
import { StockPage } from '~/modules/finance/services/erp/StockPage'
import { useStockRights } from '~/modules/finance/services/erp/useStockRights'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import type { Option } from '~/shared/ui/options'
import { recipesQuery } from './productionData'

export const recipesAddress = '/erp/production/recipes'

/** The items that are made here, with what they are made of. */
export function RecipesScreen() {
  const { t } = useTranslation('erp')
  const recipes = useQuery(recipesQuery(useWorkspaceId()))
  const { canEdit } = useStockRights()
  const [isNew, setNew] = useState(false)
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('recipes.newTitle', 'New Bill of Materials')} onClick={() => setNew(true)} />
  )
  return (
    <StockPage scrolls actions={add}>
      <LedgerView
        query={recipes}
        errorTitle={t('recipes.failed', 'Bills of materials could not be loaded')}
        empty={
          <EmptyState
            icon={BookOpenText}
            title={t('recipes.empty', 'No bills of materials yet')}
            text={t(
              'recipes.use',
              'Say what an item is made of and in which steps. Planning and work orders follow it',
            )}
            actions={add}
          />
        }
      >
        {(rows) => (
          <ul className="divide-y border-b">
            {rows.map(
              ({ id, item, components }) =>
                item && (
                  <li key={id}>
                    <Link
                      to={`${recipesAddress}/${item.id}`}
                      className="ring-inset-focus flex items-center gap-4 px-4 py-3 text-sm hover:bg-hover md:px-6"
                    >
                      <span className="min-w-0 flex-1 truncate font-medium">{item.name}</span>
                      <span className="text-muted-foreground">
                        {t('recipes.parts', {
                          defaultValue_one: '1 component',
                          defaultValue_other: '{{count}} components',
                          count: components[0]?.count ?? 0,
                        })}
                      </span>
                    </Link>
                  </li>
                ),
            )}
          </ul>
        )}
      </LedgerView>
      {isNew && <ChooseItem onClose={() => setNew(false)} />}
    </StockPage>
  )
}

function ChooseItem({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('erp')
  const navigate = useNavigate()
  const { values, field, check } = useForm({ item: null as Option | null }, ({ item }) => ({
    item: !item && t('workOrders.noItem', 'Choose an item'),
  }))
  return (
    <Dialog
      size="sm"
      title={t('recipes.newTitle', 'New Bill of Materials')}
      action={{
        label: t('recipes.go', 'Continue'),
        onClick: () => {
          if (check()) void navigate(`${recipesAddress}/${values.item?.value}`)
        },
      }}
      onClose={onClose}
    >
      <ItemPicker {...field('item')} required label={t('workOrders.what', 'What is made')} />
    </Dialog>
  )
}
