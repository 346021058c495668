import type { ComponentProps } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'

type Props = Omit<ComponentProps<typeof RecordPicker>, 'find' | 'onCreate' | 'multiple' | 'value' | 'onChange'> & {
  value: Option | null
  onChange: (person: Option | null) => void
  /** Somebody who cannot be chosen, such as the person whose manager is looked for. */
  without?: string
}

async function findPeople(workspaceId: string, text: string, signal: AbortSignal, without = ''): Promise<Option[]> {
  let found = backendClient
    .from('employee_directory')
    .select('id, name, avatar_url, job_title')
    .eq('workspace_id', workspaceId)
  if (text.trim()) found = found.ilike('name', `%${literal(text.trim())}%`)
  if (without) found = found.neq('id', without)
  const { data } = await found.order('name').limit(8).abortSignal(signal).throwOnError()
  return data.map(({ id, name, avatar_url, job_title }) => ({
    value: id ?? '',
    label: name ?? '',
    note: job_title ?? undefined,
    face: { url: avatar_url },
  }))
}

/** Somebody who works here, with or without an account. */
export function EmployeePicker({ without, ...props }: Props) {
  const workspaceId = useWorkspaceId()
  return <RecordPicker {...props} find={(text, signal) => findPeople(workspaceId, text, signal, without)} />
}
