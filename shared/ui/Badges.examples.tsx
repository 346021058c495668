import { AnimatedCounter } from './AnimatedCounter'
import { Avatar } from './Avatar'
import { AvatarStack } from './AvatarStack'
import { CountBadge } from './CountBadge'
import { Kbd } from './Kbd'
import { StatusBadge } from './StatusBadge'
import { Tag } from './Tag'

const statuses = ['Draft', 'Sent', 'Paid', 'Pending', 'Overdue', 'Shipped', 'Scheduled', 'Escalated', 'In progress']
const people = ['Aiko Maeda', 'Jonas Lind', 'Maya Okafor', 'Priya Raman', 'Samir Haddad', 'Elin Berg', 'Ida Solheim']

export default function BadgesExamples() {
  return (
    <div className="grid gap-3">
      <div className="flex flex-wrap gap-2">
        {statuses.map((status) => (
          <StatusBadge key={status} status={status} />
        ))}
        <StatusBadge status="VIP" variant="pink" size="md" />
        <StatusBadge status="won" showDot={false} />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <Tag color="red">Stale 93d</Tag>
        <Tag>Brand</Tag>
        <Kbd keys="⌘K" />
        <CountBadge count={1284} />
        <CountBadge count={5} isUnread />
        <CountBadge count={120} isUnread />
        <AnimatedCounter to={1284} suffix=" plates" />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        {([20, 24, 28, 36, 80] as const).map((size) => (
          <Avatar key={size} name="Aiko Mori" size={size} isAlone />
        ))}
        <Avatar name="Nordhem Living" shape="square" isAlone />
        <AvatarStack people={people.map((name) => ({ id: name, name }))} />
      </div>
    </div>
  )
}
