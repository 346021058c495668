import { MicrosoftLogo } from '~/shared/ui/MicrosoftLogo'
import type { Provider } from './providers'

const google = [
  ['#4285F4', 'M22.6 12.2c0-.8-.1-1.5-.2-2.2H12v4.2h5.9a5 5 0 0 1-2.2 3.3v2.8h3.6c2.1-2 3.3-4.8 3.3-8.1z'],
  ['#34A853', 'M12 23c3 0 5.5-1 7.3-2.7l-3.6-2.8a6.7 6.7 0 0 1-10-3.5H2v2.8A11 11 0 0 0 12 23z'],
  ['#FBBC05', 'M5.7 14a6.6 6.6 0 0 1 0-4.2V7H2a11 11 0 0 0 0 9.8L5.7 14z'],
  ['#EA4335', 'M12 5.4c1.6 0 3 .6 4.2 1.6l3.2-3.1A11 11 0 0 0 2 7l3.7 2.8A6.6 6.6 0 0 1 12 5.4z'],
] as const

const apple =
  'M16.7 12.7c0-2.2 1.8-3.3 1.9-3.4a4.1 4.1 0 0 0-3.2-1.7c-1.4-.1-2.7.8-3.3.8-.7 0-1.8-.8-2.9-.8A4.3 4.3 0 0 0 5.5 9.9c-1.6 2.7-.4 6.7 1.1 8.9.7 1.1 1.6 2.3 2.8 2.2 1.1 0 1.5-.7 2.9-.7 1.3 0 1.7.7 2.9.7 1.2 0 2-1.1 2.7-2.2.9-1.2 1.2-2.4 1.2-2.5 0 0-2.4-.9-2.4-3.6zM14.5 6.2c.6-.8 1-1.8.9-2.8-.9 0-2 .6-2.6 1.3-.6.7-1.1 1.7-.9 2.7 1 .1 2-.5 2.6-1.2z'

export function ProviderLogo({ provider }: { provider: Provider }) {
  if (provider === 'azure') return <MicrosoftLogo />
  return (
    <svg aria-hidden width={16} height={16} viewBox="0 0 24 24" className="shrink-0">
      {provider === 'apple' ? (
        <path d={apple} fill="currentColor" />
      ) : (
        google.map(([color, shape]) => <path key={color} d={shape} fill={color} />)
      )}
    </svg>
  )
}
