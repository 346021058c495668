import { createContext, useContext, type ComponentProps, type MouseEvent } from 'react'
import { localizedPath, type SiteLanguage } from './languages'

type Place = {
  language: SiteLanguage
  /** Without the language. */
  path: string
  /** Opens another page of the website, without loading the document again. */
  navigate: (address: string, how?: { replace?: boolean }) => void
  openSearch: () => void
}

export const SitePlace = createContext<Place>({
  language: 'en',
  path: '/',
  navigate: (to) => location.assign(to),
  openSearch: () => undefined,
})

export const useSitePlace = () => useContext(SitePlace)

/** The address of a page in the language of the one that is open. */
export function useLocalizedPath() {
  const { language } = useSitePlace()
  return (path: string) => localizedPath(path, language)
}

const opensElsewhere = ({ button, metaKey, ctrlKey, shiftKey, altKey }: MouseEvent) =>
  button !== 0 || metaKey || ctrlKey || shiftKey || altKey

type AnchorProps = ComponentProps<'a'> & { href: string }

/** A link to an address of the website, which opens without loading the document again. */
export function SiteAnchor({ href, onClick, children, ...link }: AnchorProps) {
  const { navigate } = useSitePlace()
  return (
    <a
      {...link}
      href={href}
      onClick={(event) => {
        onClick?.(event)
        if (event.defaultPrevented || opensElsewhere(event)) return
        event.preventDefault()
        navigate(href)
      }}
    >
      {children}
    </a>
  )
}

type Props = Omit<AnchorProps, 'href'> & {
  /** Within the website, without a language. */
  to: string
}

export function SiteLink({ to, ...link }: Props) {
  const { path } = useSitePlace()
  return <SiteAnchor aria-current={to === path ? 'page' : undefined} {...link} href={useLocalizedPath()(to)} />
}
