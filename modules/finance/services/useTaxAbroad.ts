import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { placeOfCustomer, taxAbroad } from '~/packages/core/documents/taxAbroad'
import { useDocumentDefaults } from '~/shared/companies/useDocumentDefaults'
import { chosenCompany, useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { isId } from '~/packages/core/isId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { jsonText } from '~/packages/db/jsonObject'
import type { Option } from '~/shared/ui/options'
import { recipientQuery } from './recipientData'

type Named = Pick<Option, 'value'> | null
type Paper = { company: Named; contact: Named; entityId: string | null }

/** Whether a paper is for a company abroad, which pays the tax there. Of people it depends on what they buy, so theirs begin with the tax at home. */
function useIsTaxedAbroad({ company, contact, entityId }: Paper): boolean | undefined {
  const { entities } = useSelectedEntity()
  const { settings: first } = useWorkspaceSettings('company_details')
  const idOf = (one: Named) => (one && isId(one.value) ? one.value : undefined)
  const { data: ofCompany } = useQuery(recipientQuery('company', idOf(company)))
  const { data: ofContact, isLoading } = useQuery(recipientQuery('contact', idOf(contact)))
  if (!company) return false
  if (!ofCompany || isLoading) return undefined
  // The first company is made with its first paper.
  const home = chosenCompany(entities, entityId)?.country || jsonText(first.country)
  return taxAbroad(home, placeOfCustomer(ofCompany, ofContact)) !== undefined
}

type Change = (isAbroad: boolean, usualRate: number) => void

/**
 * Tells a form that its customer is abroad, or at home again, so that its tax follows. One that `isKnown` keeps what it says until
 * somebody chooses another customer.
 */
export function useTaxAbroad(paper: Paper, isKnown: boolean, onChange: Change): void {
  const { entities } = useSelectedEntity()
  const { defaultsOf } = useDocumentDefaults()
  const isAbroad = useIsTaxedAbroad(paper)
  const told = useRef(isKnown ? undefined : false)
  const tell = useEffectEvent((next: boolean) =>
    onChange(next, defaultsOf(chosenCompany(entities, paper.entityId)).default_tax_rate ?? 0),
  )
  // Not while it is drawn: what the form is told then would be lost beside what else changes in it.
  useEffect(() => {
    if (isAbroad === undefined || isAbroad === told.current) return
    if (told.current !== undefined) tell(isAbroad)
    told.current = isAbroad
  }, [isAbroad])
}
