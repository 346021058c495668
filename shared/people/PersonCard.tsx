import type { ReactElement } from 'react'
import { HoverCard } from '~/shared/ui/HoverCard'
import { PersonDetails } from './PersonDetails'

type Props = {
  userId: string
  side?: 'top' | 'bottom'
  /** The name or face that is pointed at. */
  children: ReactElement
}

/** Says who a colleague is where only their name stands. They are looked up when the card opens. */
export function PersonCard({ userId, side, children }: Props) {
  return (
    <HoverCard trigger={children} side={side} align="start">
      <PersonDetails userId={userId} />
    </HoverCard>
  )
}
