import { Tag } from '~/shared/ui/Tag'

/** What a state changed: the looks, where they have a label, or how many parts there are. */
export function HistoryChangeBadge({ change, stylesLabel }: { change?: number; stylesLabel?: string }) {
  if (stylesLabel) return <Tag>{stylesLabel}</Tag>
  if (!change) return null
  return <Tag color={change > 0 ? 'green' : 'red'}>{change > 0 ? `+${change}` : `−${-change}`}</Tag>
}
