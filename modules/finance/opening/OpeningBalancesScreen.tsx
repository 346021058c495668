import { LedgerPage } from '~/modules/finance/services/LedgerPage'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { OpeningBalancesWizard } from './OpeningBalancesWizard'

export function OpeningBalancesScreen() {
  const { selectedEntityId, isLoading } = useSelectedEntity()
  return <LedgerPage>{!isLoading && <OpeningBalancesWizard key={selectedEntityId} />}</LedgerPage>
}
