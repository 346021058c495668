import { type ComponentProps, type MouseEvent, use } from 'react'
import { Link } from 'react-router'
import { ChatHostContext } from './chatHost'
import { addressOf, type ChatPlace } from './chatPlace'

type Props = Omit<ComponentProps<typeof Link>, 'to' | 'onClick'> & {
  place: ChatPlace
  onOpen?: () => void
}

/** Opens a place of the chat where the person reads: in the page, or in the dock. */
export function ChatLink({ place, onOpen, ...props }: Props) {
  const host = use(ChatHostContext)
  const open = (event: MouseEvent) => {
    onOpen?.()
    if (!host || event.metaKey || event.ctrlKey || event.shiftKey) return
    event.preventDefault()
    host.open(place)
  }
  return <Link to={addressOf(place)} onClick={open} {...props} />
}
