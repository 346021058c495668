import { LedgerPage } from '~/modules/finance/services/LedgerPage'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { OpeningBalancesWizard } from './OpeningBalancesWizard'

export function OpeningBalancesScreen() {
  const { selectedEntity } = useSelectedEntity()
  return (
    <LedgerPage>
      {selectedEntity && <OpeningBalancesWizard key={selectedEntity.id} company={selectedEntity} />}
    </LedgerPage>
  )
}
