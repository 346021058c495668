import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

/** In milliseconds: how long nothing is typed before the backend is asked. */
const pause = 500
/** Letters of any script, numbers, blanks and what stands in names of companies. */
const allowed = /^[\p{L}\p{M}\p{N} .,'’&()+!/_-]+$/u

const isValid = (name: string) => name.length >= 2 && allowed.test(name)

/** Whether the address that belongs to a name is free, while somebody types it. No verdict where nobody can say. */
export function useWorkspaceNameAvailability(typed: string) {
  const { t } = useTranslation('admin')
  const name = typed.trim()
  const [settled, setSettled] = useState(name)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(name), pause)
    return () => clearTimeout(timer)
  }, [name])

  const query = useQuery({
    queryKey: ['workspace-name-available', settled],
    queryFn: async ({ signal }) => {
      const asked = backendClient.rpc('check_workspace_name_available', { workspace_name: settled })
      const { data } = await asked.abortSignal(signal)
      return jsonObject(data)
    },
    enabled: isValid(settled),
    staleTime: 10_000,
  })
  const { available, slug, error } = query.data ?? {}
  const isPending = isValid(name) && (name !== settled || query.isFetching)
  const problem =
    settled === ''
      ? null
      : settled.length < 2
        ? t('workspaces.nameShort', 'Name must be at least 2 characters')
        : !allowed.test(settled)
          ? t('workspaces.nameInvalid', 'Name contains invalid characters')
          : typeof error === 'string'
            ? error
            : null
  return {
    available: !isPending && isValid(settled) && typeof available === 'boolean' ? available : null,
    checking: isPending,
    slug: isValid(settled) && typeof slug === 'string' ? slug : '',
    error: problem,
  }
}
