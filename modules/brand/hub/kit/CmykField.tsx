/*
 * Edits the optional print values of a colour in four small fields. The value belongs to the
 * parent: each input sends a whole CmykValue through onChange, and Clear sends undefined, which
 * empties the fields and hides the line below them. readPercent turns text into a whole number
 * from 0 to 100: “45.9” gives 45, “250” gives 100, “-5” and “abc” give 0.
 */
import { useId } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CmykValue } from '~/packages/core/brand/brandKitEdits'
import { Button } from '~/shared/ui/Button'
import { Input } from '~/shared/ui/Input'

type Props = { value: CmykValue | undefined; onChange: (value: CmykValue | undefined) => void }

const channels = ['c', 'm', 'y', 'k'] as const
/**
 * Base for the first input: with no value yet, typing 30 for m gives { c: 0, m: 30, y: 0, k: 0 }.
 * Existing channels are spread over it, and the typed one goes last to win.
 */
const none: CmykValue = { c: 0, m: 0, y: 0, k: 0 }

/** What was typed, as a whole percent. */
export const readPercent = (text: string): number => Math.min(100, Math.max(0, Number.parseInt(text, 10) || 0))

/** How a colour is printed, where somebody says so. */
export function CmykField({ value, onChange }: Props) {
  const { t } = useTranslation('brand')
  const id = useId()
  return (
    <fieldset aria-labelledby={id}>
      <div className="mb-1.5 flex h-6 items-center justify-between">
        <span id={id} className="text-xs text-muted-foreground">
          {t('brandKits.cmykPrint', 'CMYK (Print)')}
        </span>
        {value && (
          <Button size="xs" variant="ghost" onClick={() => onChange(undefined)}>
            {t('search.clearRecent', 'Clear')}
          </Button>
        )}
      </div>
      <div className="grid grid-cols-4 gap-1.5">
        {channels.map((channel) => (
          <Input
            key={channel}
            size="sm"
            inset
            inputMode="numeric"
            placeholder="0"
            aria-label={channel.toUpperCase()}
            prefix={<span className="text-xs uppercase">{channel}</span>}
            value={value ? String(value[channel]) : ''}
            onChange={(text) => onChange({ ...none, ...value, [channel]: readPercent(text) })}
          />
        ))}
      </div>
      {value && (
        <p className="tnum mt-1.5 text-xs text-muted-foreground">
          {channels.map((channel) => `${channel.toUpperCase()}${value[channel]}`).join(' ')}
        </p>
      )}
    </fieldset>
  )
}
