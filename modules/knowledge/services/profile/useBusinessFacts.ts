import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { isProfileForAi } from './brainData'
import type { BrainField } from './brainFiles'
import { writtenFact } from './factText'
import { useBrainProfile } from './useBrainProfile'

/** What the business profile says of the company, in a line each, for forms whose answers go to an AI. */
export function useBusinessFacts() {
  const { i18n } = useTranslation()
  const workspaceId = useWorkspaceId()
  const { profile, query } = useBrainProfile()
  const { data: isOpen } = useQuery({
    queryKey: ['brain-completeness', workspaceId, 'for AI'],
    queryFn: () => isProfileForAi(workspaceId),
  })
  const words = (...fields: BrainField[]) =>
    fields
      .map((field) => writtenFact(profile, field, i18n.language))
      .filter(Boolean)
      .join(comma())
  // Without a profile there is only what the settings say of the company.
  if (!query.data || (query.data.isSetUp && !isOpen)) return {}
  return {
    business: words('business_description') || words('industry'),
    customers: words('customer_type', 'markets_served'),
    offer: words('products_offered', 'services_offered'),
    place: words('primary_city', 'country'),
    tone: words('tone_guidelines') || words('brand_voice'),
  }
}
