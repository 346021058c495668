import { queryOptions } from '@tanstack/react-query'
import type { ComponentProps } from 'react'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { BusinessCard } from '~/shared/people/BusinessCard'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'

type Card = ComponentProps<typeof BusinessCard>['card']
export type OpenedCard = Card & { workspace: WorkspaceSigns & { name: string } }

/** What a visitor holds in their hands. */
export function detectVisitorDevice(
  userAgent = globalThis.navigator?.userAgent ?? '',
): 'tablet' | 'mobile' | 'desktop' {
  if (/tablet|ipad/i.test(userAgent)) return 'tablet'
  return /mobile/i.test(userAgent) ? 'mobile' : 'desktop'
}

const callCard = <Answer>(access: LinkAccess, action: 'view' | 'add_contact') =>
  callAsVisitor<Answer>('/functions/v1/public-card', { ...access, action, device: detectVisitorDevice() })

export const openedCardQuery = (access: LinkAccess) =>
  queryOptions({
    queryKey: ['public-card', access.link],
    queryFn: () => callCard<OpenedCard>(access, 'view'),
    staleTime: 'static',
  })

/** Lets the person know that somebody kept their card. */
export const countKeptCard = (access: LinkAccess) => callCard(access, 'add_contact')

/** A card without a name, or without any way to reach the person, is of no use to anybody yet. */
export const isCardIncomplete = (card: Pick<Card, 'display_name' | 'email' | 'phone' | 'website'>): boolean =>
  !card.display_name?.trim() || ![card.email, card.phone, card.website].some((way) => way?.trim())
