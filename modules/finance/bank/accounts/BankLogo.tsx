import { useState } from 'react'
import { bankOf } from '~/modules/finance/bank/banks'
import { buildSettings } from '~/packages/core/buildSettings'
import { initialsOf } from '~/shared/ui/nameMarks'

type Props = {
  bankId: string | null | undefined
  bankName?: string | null
  /** In pixels. */
  size?: number
  className?: string
}

const logoOf = (domain: string, size: number) =>
  buildSettings.logoAddress.replace('{domain}', domain).replace('{size}', String(size))

/** "DNB" is short enough; "Danske Bank" becomes "DB". */
const signOf = (name: string) => (/^[A-Z]{2,4}$/.test(name) ? name : initialsOf(name) || '?')

/** The sign of a bank: its logo, or its initials in its colours. */
export function BankLogo({ bankId, bankName, size = 40, className = '' }: Props) {
  const [failed, setFailed] = useState<string>()
  const bank = bankOf(bankId)
  const name = bankName || bankId || ''
  const logo = bank && buildSettings.logoAddress ? logoOf(bank.domain, size * 2) : undefined
  const hasLogo = logo !== undefined && logo !== failed
  const [ground, letters] = bank?.colors ?? ['#4f46e5', '#ffffff']
  return (
    <span
      aria-hidden={!hasLogo}
      className={`inline-flex shrink-0 items-center justify-center overflow-hidden border border-black/8 font-sans select-none ${className}`}
      style={{
        width: size,
        height: size,
        borderRadius: Math.round(size / 4),
        background: hasLogo ? '#ffffff' : ground,
      }}
    >
      {hasLogo ? (
        <img
          src={logo}
          alt={name}
          loading="lazy"
          width={size - 6}
          height={size - 6}
          className="object-contain"
          onError={() => setFailed(logo)}
        />
      ) : (
        <span
          className="leading-none font-bold"
          style={{ color: letters, fontSize: Math.round(size * 0.3), letterSpacing: '0.03em' }}
        >
          {signOf(bank?.name ?? name)}
        </span>
      )}
    </span>
  )
}
