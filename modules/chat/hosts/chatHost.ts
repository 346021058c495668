import { createContext, use, useMemo } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { useExperience } from '~/modules/chat/page/experience'
import { addressOf, type ChatPlace, placeOfAddress } from './chatPlace'

/** What holds the chat: its page, the dock beside another page, or a window of its own. All show the same pieces. */
export type ChatHost = {
  place: ChatPlace
  open: (place: ChatPlace, how?: { replace?: boolean }) => unknown
  /** List, conversation and thread take turns where there is room for one of them. */
  isNarrow: boolean
  /** Beside other things, with heads as low as theirs. */
  isDock: boolean
  /** A conversation that opens is ready to type in. On phones the keyboard would cover it. */
  takesFocus: boolean
}

/** Given by hosts other than the page, which has its place in the address. */
export const ChatHostContext = createContext<ChatHost | null>(null)

/** Back from what was opened in a view leads there. */
export const keepView = (from: ChatPlace, next: ChatPlace): ChatPlace =>
  next.channelId ? { view: from.view, ...next } : from.channelId && !next.view ? { view: from.view } : next

export function useChatHost(): ChatHost {
  const given = use(ChatHostContext)
  const location = useLocation()
  const navigate = useNavigate()
  const isMobile = useIsMobile()
  const isSimple = useExperience() === 'micro'
  const page = useMemo<ChatHost>(() => {
    const place = placeOfAddress(location)
    const isNarrow = isMobile || isSimple
    return {
      place,
      open: (next, how) => navigate(addressOf(isNarrow ? keepView(place, next) : next), how),
      isNarrow,
      isDock: false,
      takesFocus: !isMobile,
    }
  }, [location, navigate, isMobile, isSimple])
  return given ?? page
}
