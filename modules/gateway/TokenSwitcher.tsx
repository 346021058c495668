/*
 * Lets the reader narrow the gateway's pages to one service token, or to none in particular. The
 * choice is held by useSelectedServiceToken, not here; the list of tokens comes from a query.
 */
import { useQuery } from '@tanstack/react-query'
import { KeyRound } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { serviceTokensQuery, useSelectedServiceToken } from './client/useSelectedServiceToken'

/** Chooses the application whose requests the pages of the gateway show. */
export function TokenSwitcher() {
  const { t } = useTranslation('gateway')
  const { selectedToken, setSelectedToken, clearSelectedToken } = useSelectedServiceToken()
  const { data: tokens = [] } = useQuery(serviceTokensQuery)
  // Also true while the list is loading, as `tokens` is empty until then. The hooks stand above
  // this return so that their order stays the same.
  if (tokens.length === 0) return null
  return (
    <DropdownSelect
      icon={KeyRound}
      label={t('workspaceSwitcher.serviceToken', 'Service Token')}
      options={[
        { value: '', label: t('workspaceSwitcher.all', 'All applications') },
        ...tokens.map(({ id, name }) => ({ value: id, label: name })),
      ]}
      value={selectedToken ?? ''}
      onChange={(id) => (id ? setSelectedToken(id) : clearSelectedToken())}
    />
  )
}
