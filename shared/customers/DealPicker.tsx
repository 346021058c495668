import type { ComponentProps } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { recentDeals } from './recentDeals'

type Props = Omit<ComponentProps<typeof RecordPicker>, 'find' | 'multiple' | 'value' | 'onChange'> & {
  value: Option | null
  onChange: (deal: Option | null) => void
}

async function findDeals(workspaceId: string, text: string, signal: AbortSignal): Promise<Option[]> {
  const deals = await recentDeals(workspaceId, text, 8, signal)
  return deals.map(({ id, name, company }) => ({ value: id, label: name, note: company?.name }))
}

/** A deal by its name, its company or its contact. */
export function DealPicker(props: Props) {
  const workspaceId = useWorkspaceId()
  return <RecordPicker {...props} find={(text, signal) => findDeals(workspaceId, text, signal)} />
}
