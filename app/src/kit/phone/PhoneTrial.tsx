import { useEffect, useRef, useState } from 'react'
import { Button } from '~/shared/ui/Button'
import type { Asked } from './phoneShell'

type Told = Asked<string>

const id = () => crypto.randomUUID()

/** What happens on a phone, by the names under which its application tells of it. */
const events: { label: string; event: string; news: (frame: Window) => object }[] = [
  {
    label: 'Back button',
    event: 'backButton',
    news: ({ history }) => ({ canGoBack: Number(history.state?.idx) > 0 }),
  },
  { label: 'Come back', event: 'appStateChange', news: () => ({ isActive: true }) },
  {
    label: 'Tap a message',
    event: 'pushNotificationActionPerformed',
    news: () => ({ notification: { id: id(), data: { url: '/catch-up' } } }),
  },
  { label: 'Open a link', event: 'appUrlOpen', news: () => ({ url: `${location.origin}/customers/deals` }) },
  {
    label: 'Share a picture',
    event: 'shareReceived',
    news: () => ({ files: [{ path: '/gallery/cup.png', mimeType: 'image/png', name: 'cup.png' }] }),
  },
  {
    label: 'Share a song',
    event: 'shareReceived',
    news: () => ({ files: [{ path: '/music/song.mp3', mimeType: 'audio/mpeg', name: 'song.mp3' }] }),
  },
  { label: 'Update arrives', event: 'download', news: () => ({ percent: 40 }) },
  { label: 'Update fails', event: 'downloadFailed', news: () => ({}) },
]

/** The application as on a phone, with what it asks that for. */
export function PhoneTrial() {
  const frame = useRef<HTMLIFrameElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [isTurned, setTurned] = useState(false)
  const [asked, setAsked] = useState<Told[]>([])
  useEffect(() => {
    const hear = ({ origin, data }: MessageEvent<{ asked?: Told } | null>) => {
      const one = data?.asked
      if (origin === location.origin && one) setAsked((before) => [one, ...before].slice(0, 50))
    }
    window.addEventListener('message', hear)
    return () => window.removeEventListener('message', hear)
  }, [])
  if (!isOpen) return <Button onClick={() => setOpen(true)}>Open the app as on a phone</Button>
  return (
    <div className="grid gap-3">
      <div className="flex flex-wrap gap-2">
        {events.map(({ label, event, news }) => (
          <Button
            key={label}
            size="sm"
            onClick={() => {
              const page = frame.current?.contentWindow
              if (page) page.phone?.tell(event, news(page))
            }}
          >
            {label}
          </Button>
        ))}
        <Button size="sm" onClick={() => setTurned(!isTurned)}>
          Turn
        </Button>
      </div>
      <iframe
        ref={frame}
        src="/home?phone-trial"
        title="The app on a phone"
        className="max-w-full rounded-xl border shadow-md"
        style={isTurned ? { width: 844, height: 390 } : { width: 390, height: 844 }}
      />
      <ol className="grid gap-1 font-mono text-xs">
        {asked.map(({ what, given }, index) => (
          <li key={asked.length - index} className="truncate">
            {what} {given}
          </li>
        ))}
      </ol>
    </div>
  )
}
