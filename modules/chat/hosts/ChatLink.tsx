import { type ComponentProps, type MouseEvent, use } from 'react'
import { Link } from 'react-router'
import { ChatHostContext, keepView, useChatHost } from './chatHost'
import { addressOf, type ChatPlace } from './chatPlace'

type Props = Omit<ComponentProps<typeof Link>, 'to' | 'onClick'> & {
  place: ChatPlace
  onOpen?: () => void
}

/** Opens a place of the chat where the person reads: in the page, or in the dock. */
export function ChatLink({ place, onOpen, ...props }: Props) {
  const host = use(ChatHostContext)
  const { place: here, isNarrow } = useChatHost()
  const target = isNarrow && !host ? keepView(here, place) : place
  const open = (event: MouseEvent) => {
    onOpen?.()
    if (!host || event.metaKey || event.ctrlKey || event.shiftKey) return
    event.preventDefault()
    host.open(place)
  }
  return <Link to={addressOf(target)} onClick={open} {...props} />
}
