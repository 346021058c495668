import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

const meetingFaviconDataUrl = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="#34d399"/><stop offset="1" stop-color="#059669"/></linearGradient></defs><rect width="64" height="64" rx="16" fill="url(#g)"/><circle cx="32" cy="32" r="18" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="4"/><circle cx="32" cy="32" r="9" fill="#fff"/></svg>`,
)}`

type Wish = { isActive: boolean; meetingTitle?: string; attentionMessage?: string }

/** Makes the tab of a running meeting easy to find, also when somebody knocks while another one is in view. */
export function useMeetingTabTitle({ isActive, meetingTitle, attentionMessage }: Wish): void {
  const { t } = useTranslation('meeting')
  useEffect(() => {
    if (!isActive) return undefined
    const icons = [...document.querySelectorAll<HTMLLinkElement>('link[rel~="icon"]')].map((link) => ({
      link,
      href: link.href,
    }))
    for (const { link } of icons) link.href = meetingFaviconDataUrl
    return () => {
      for (const { link, href } of icons) link.href = href
    }
  }, [isActive])
  const title = meetingTitle ? `🎥 ${meetingTitle}` : `🎥 ${t('inMeeting', 'In meeting')}`
  useEffect(() => {
    if (!isActive) return undefined
    const before = document.title
    document.title = title
    return () => {
      // The next page may have given its own already.
      if (document.title === title) document.title = before
    }
  }, [isActive, title])
  useEffect(() => {
    if (!isActive || !attentionMessage) return undefined
    let isCalling = true
    document.title = attentionMessage
    const timer = setInterval(() => {
      isCalling = !isCalling
      document.title = isCalling ? attentionMessage : title
    }, 1200)
    const rest = () => {
      if (document.visibilityState !== 'visible') return
      clearInterval(timer)
      document.title = title
    }
    document.addEventListener('visibilitychange', rest)
    window.addEventListener('focus', rest)
    return () => {
      clearInterval(timer)
      document.title = title
      document.removeEventListener('visibilitychange', rest)
      window.removeEventListener('focus', rest)
    }
  }, [isActive, attentionMessage, title])
}
