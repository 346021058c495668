import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { RecordLink } from '~/shared/ui/RecordLink'
import { workspaceAddress } from './workspaceAddress'

type Props = { id: string | null; name: string | null }

/** The name of a workspace, which leads to its record for operators who may open that. */
export function WorkspaceName({ id, name }: Props) {
  const { t } = useTranslation('admin')
  const areas = useOperatorAreas()
  if (!name || !id) return t('apiKeys.unknown', 'Unknown')
  if (!opensArea(areas, 'workspaces.view')) return name
  return <RecordLink name={name} href={workspaceAddress(id)} hasMark={false} />
}
