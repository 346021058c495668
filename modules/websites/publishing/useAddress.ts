import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { slugFor } from '~/shared/builder/pages/builtPages'
import { askAddress } from './sitesData'

const rest = 250

/** The address that a name gives: "Halden Tableware" becomes "halden-tableware". */
export const addressFrom = (name: string): string =>
  /[\p{L}\p{N}]/u.test(name)
    ? slugFor(name, [])
        .replaceAll(/[^a-z0-9-]/g, '')
        .slice(0, 50)
        // Of words in other letters only the hyphens between them are left.
        .split('-')
        .filter(Boolean)
        .join('-')
    : ''

export const plainAddress = (typed: string): string => typed.toLowerCase().replaceAll(/[^a-z0-9-]/g, '')

/** An address that somebody types, with what all of the platform knows of it. */
export function useAddress(typed: string, workspaceId: string, websiteId?: string) {
  const { t } = useTranslation('sites')
  const [settled, setSettled] = useState(typed)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(typed), rest)
    return () => clearTimeout(timer)
  }, [typed])
  const queryClient = useQueryClient()
  const answerFor = (address: string) => ({
    queryKey: ['website-address', address, workspaceId, websiteId],
    queryFn: () => askAddress(address, workspaceId, websiteId),
    staleTime: 10_000,
  })
  const { data, isError } = useQuery({ ...answerFor(settled), enabled: settled !== '' && workspaceId !== '' })
  /** For whoever sends what was typed a moment ago: what is wrong with it then stands at the field. */
  const isToBeHad = async () => {
    setSettled(typed)
    const state = await queryClient.fetchQuery(answerFor(typed)).then(
      (known) => known.state,
      () => 'free',
    )
    return state === 'free'
  }
  const answer = settled === typed ? data : undefined
  const problem =
    answer?.state === 'taken'
      ? t('address.taken', 'Subdomain "{{subdomain}}" is already taken. Please choose another.', { subdomain: typed })
      : answer?.state === 'protected'
        ? typed.replaceAll('-', '').length < 3
          ? t('address.short', 'An address needs at least three letters')
          : t('address.protected', '"{{subdomain}}" is reserved, because it could mislead people', {
              subdomain: typed,
            })
        : undefined
  return {
    isToBeHad,
    isFree: answer?.state === 'free' || isError,
    problem,
    proposal: problem && answer?.proposal ? answer.proposal : undefined,
  }
}
