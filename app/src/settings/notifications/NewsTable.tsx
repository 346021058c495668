/*
 * Draws the wishes as checkboxes, one per category and channel, in two layouts: a table on wide
 * screens and a list of folding entries on narrow ones. It keeps no state of its own. Each
 * checkbox reads its value from the wishes passed in and reports a switch through onSwitch, so a
 * tick moves only once the parent hands down new wishes.
 */
import { colon } from '~/packages/core/languages/colon'
import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { channels, type Channel, type Wishes } from '~/packages/core/push/newsWishes'
import { Checkbox } from '~/shared/ui/Checkbox'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { categoryNames } from './preferences'

/**
 * onSwitch names the pair that was switched but not its new value; the parent works that out.
 */
type Props = { wishes: Wishes[]; onSwitch: (category: string, channel: Channel) => void }

/** Kinds of news down, ways to hear of them across; on phones a kind opens to its ways. */
export function NewsTable({ wishes, onSwitch }: Props) {
  const { t } = useTranslation('ui-settings')
  const isNarrow = useMatchMedia('(max-width: 40rem)')
  // Typed by Channel, so a channel added to that type does not compile until it has a name here.
  const ways: Record<Channel, string> = {
    in_app: t('notifications.inApp', 'In the app'),
    push: t('notifications.push', 'Browser'),
    email: t('notifications.email', 'Email'),
  }
  const nameOf = (category: string) => {
    // A category that categoryNames does not list still gets its row: its raw id serves as the
    // label and the help text stays empty.
    const names = categoryNames[category]
    return names
      ? { label: t(names.label.key, names.label.english), help: t(names.help.key, names.help.english) }
      : { label: category }
  }

  if (isNarrow) {
    return (
      <div className="divide-y border-y">
        {wishes.map((wish) => {
          const { label, help } = nameOf(wish.category)
          // The summary line follows the order of channels. With in_app and email on it reads "In
          // the app · Email"; with none on, the join gives an empty string and "Nowhere" takes its
          // place.
          const chosen = channels.filter((channel) => wish[channel]).map((channel) => ways[channel])
          // The shared name makes these details elements one group, so browsers that support it
          // close the open entry when another opens.
          return (
            <details key={wish.category} name="news" className="group/news">
              <summary className="ring-inset-focus flex min-h-14 list-none items-center gap-3 py-2 [&::-webkit-details-marker]:hidden">
                <span className="min-w-0 flex-1">
                  <span className="block text-base font-medium">{label}</span>
                  <span className="block text-xs text-muted-foreground">
                    {chosen.join(' · ') || t('notifications.nowhere', 'Nowhere')}
                  </span>
                </span>
                <span className="text-subtle-foreground transition-transform duration-base group-open/news:fold-open">
                  <ChevronRight size={16} aria-hidden />
                </span>
              </summary>
              <div className="grid grid-cols-1 gap-4 pb-4">
                <p className="text-xs text-muted-foreground">{help}</p>
                {channels.map((channel) => (
                  <Checkbox
                    key={channel}
                    label={ways[channel]}
                    value={wish[channel]}
                    onChange={() => onSwitch(wish.category, channel)}
                  />
                ))}
              </div>
            </details>
          )
        })}
      </div>
    )
  }
  return (
    <table className="w-full text-sm">
      <thead>
        <tr className="border-b text-xs text-muted-foreground">
          <th scope="col" className="py-2 text-start font-medium">
            {t('notifications.about', 'About')}
          </th>
          {channels.map((channel) => (
            <th key={channel} scope="col" className="w-24 py-2 font-medium">
              {ways[channel]}
            </th>
          ))}
        </tr>
      </thead>
      <tbody className="divide-y">
        {wishes.map((wish) => {
          const { label, help } = nameOf(wish.category)
          // The column heading already shows the channel, so the checkbox label is hidden from
          // view. It still joins both names, such as "Mentions" and "Browser", because a checkbox
          // read out alone would not say which row it belongs to.
          return (
            <tr key={wish.category}>
              <th scope="row" className="py-2.5 text-start font-normal">
                <span className="block font-medium">{label}</span>
                <span className="block text-xs text-muted-foreground">{help}</span>
              </th>
              {channels.map((channel) => (
                <td key={channel} className="text-center">
                  <Checkbox
                    label={`${label}${colon()}${ways[channel]}`}
                    hideLabel
                    value={wish[channel]}
                    onChange={() => onSwitch(wish.category, channel)}
                  />
                </td>
              ))}
            </tr>
          )
        })}
      </tbody>
    </table>
  )
}
