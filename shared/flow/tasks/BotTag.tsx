import { Tag } from '~/shared/ui/Tag'

/** The bot that works on a task, or whose draft waits there. */
export const BotTag = ({ task: { delegated_to } }: { task: { delegated_to?: string | null } }) =>
  delegated_to ? <Tag color="purple">{delegated_to}</Tag> : null
