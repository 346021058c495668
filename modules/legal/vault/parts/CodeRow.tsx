import { useEffect, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'
import { oneTimeCodeAt, parseOneTimeCodeKey } from '~/modules/legal/vault/tools/oneTimeCodeKey'
import { CopySecretButton } from './CopySecretButton'
import { VaultFieldRow } from './VaultFieldRow'

/** "482 913": two halves are easier to type than one number. */
const inHalves = (code: string) =>
  `${code.slice(0, Math.ceil(code.length / 2))} ${code.slice(Math.ceil(code.length / 2))}`

/** The code that a website asks for now, with the time that is left for it. A text that is no key is shown as it is. */
export function CodeRow({ stored, onCopied }: { stored: string; onCopied: () => void }) {
  const { t } = useTranslation('passwords')
  const key = useMemo(() => parseOneTimeCodeKey(stored), [stored])
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [])
  const label = t('fields.code', 'One-time code')
  if (!key) return <VaultFieldRow label={label} value={stored} isMono isMasked onCopied={onCopied} />
  const { code, endsAt } = oneTimeCodeAt(key, now)
  const seconds = Math.ceil((endsAt - now) / 1000)
  return (
    <div className="grid gap-1 border-b px-5 py-3 text-sm">
      <div className="text-xs text-muted-foreground">{label}</div>
      <div className="flex items-center gap-2.5">
        <span className="heading tnum text-2xl">{inHalves(code)}</span>
        <Progress
          variant="ring"
          size={20}
          label={t('fields.secondsLeft', 'Time left for this code')}
          value={seconds / key.periodSeconds}
        />
        <span className="flex-1" />
        <CopySecretButton
          value={code}
          label={t('copy.field', 'Copy: {{field}}', { field: label })}
          onCopied={onCopied}
        />
      </div>
    </div>
  )
}
