import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EquityPage } from '~/modules/legal/equity/EquityPage'
import { useEquityRights } from '~/modules/legal/equity/useEquity'
import { ConvertibleDialog } from './ConvertibleDialog'
import { Convertibles } from './Convertibles'
import { RoundDialog } from './RoundDialog'
import { Rounds } from './Rounds'
import { SaleDialog } from './SaleDialog'
import { Sales } from './Sales'
import { ValuationDialog } from './ValuationDialog'
import { ValuationHistory } from './ValuationHistory'

type FinancingKind = 'round' | 'convertible' | 'valuation' | 'sale'

/** How money comes in for shares, and what they are worth. */
export function EquityFinancingScreen() {
  const { t } = useTranslation('equity')
  const { canEdit } = useEquityRights()
  const [adding, setAdding] = useState<FinancingKind>()
  const close = () => setAdding(undefined)
  const add = (kind: FinancingKind) => (canEdit ? () => setAdding(kind) : undefined)
  return (
    <EquityPage
      actions={
        canEdit && (
          <DropdownMenu
            align="end"
            trigger={
              <Button variant="primary" icon={Plus}>
                {t('financing.new', 'New')}
              </Button>
            }
            entries={[
              { label: t('round.title', 'Round'), onSelect: () => setAdding('round') },
              { label: t('convertible.title', 'Convertible'), onSelect: () => setAdding('convertible') },
              { label: t('valuation.title', 'Valuation'), onSelect: () => setAdding('valuation') },
              { label: t('sale.title', 'Sale to somebody outside'), onSelect: () => setAdding('sale') },
            ]}
          />
        )
      }
    >
      <div className="grid grid-cols-[minmax(0,1fr)] gap-12 py-8">
        <ValuationHistory onAdd={add('valuation')} />
        <Rounds onAdd={add('round')} />
        <Convertibles onAdd={add('convertible')} />
        <Sales onAdd={add('sale')} />
      </div>
      {adding === 'round' && <RoundDialog onClose={close} />}
      {adding === 'convertible' && <ConvertibleDialog onClose={close} />}
      {adding === 'valuation' && <ValuationDialog onClose={close} />}
      {adding === 'sale' && <SaleDialog onClose={close} />}
    </EquityPage>
  )
}
