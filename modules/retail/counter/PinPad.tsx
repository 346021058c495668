/*
 * Covers the counter and collects a PIN of four digits, which goes to `onPin` by itself once the
 * last digit is in. The digits live here, while `isVerifying` and `error` come from the parent,
 * which does the checking. Without a connection the keypad isn't rendered, so the keyboard does
 * nothing either, and a button to go on with cash takes its place.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { TouchButton } from '~/modules/retail/services/TouchButton'
import { classes } from '~/shared/ui/classes'
import { Keypad } from './Keypad'

type Props = {
  isVerifying: boolean
  error: string | undefined
  /**
   * Called once for each complete PIN. The digits are cleared when the promise resolves, whatever
   * its answer, so a wrong PIN is typed again from the start.
   */
  onPin: (pin: string) => Promise<boolean>
  /**
   * Called on a key press while an error is shown, so that the parent can take the message away.
   */
  onTyped: () => void
  /** Cash sales go on without a connection, when no PIN can be checked. */
  onGoOn: () => void
}

/** Lies over the counter until somebody takes it. What was rung up stays. */
export function PinPad({ isVerifying, error, onPin, onTyped, onGoOn }: Props) {
  const { t } = useTranslation('retail')
  const isOnline = useOnline()
  const [pin, setPin] = useState('')
  // Serves the buttons and the keyboard alike, since the keypad sends both here.
  const press = (key: string) => {
    // Keys during a check are dropped; they would otherwise change the digits that are being
    // verified.
    if (isVerifying || key === '.') return
    // The text never grows past four digits: "1234" and 5 stay "1234".
    const next = key === 'Backspace' ? pin.slice(0, -1) : (pin + key).slice(0, 4)
    if (error) onTyped()
    setPin(next)
    // Sends only on the step from three digits to four. Without the look at the old length, a
    // further key on a full PIN would send it again. `next` is passed because `pin` still holds
    // the old text in this call.
    if (next.length === 4 && pin.length < 4) void onPin(next).then(() => setPin(''))
  }
  return (
    <div className="absolute inset-0 z-dock flex items-center justify-center overflow-y-auto bg-background p-4">
      <section aria-label={t('pin.title', 'Enter your PIN')} className="w-72 text-center">
        <h1 className="heading text-xl">{t('pin.title', 'Enter your PIN')}</h1>
        {isOnline ? (
          <>
            <p className="my-6 flex justify-center gap-4">
              <span className="sr-only">{t('pin.typed', '{{count}} of 4 digits', { count: pin.length })}</span>
              {[0, 1, 2, 3].map((place) => (
                <span
                  key={place}
                  aria-hidden
                  className={classes(
                    'size-3.5 rounded-full border',
                    place < pin.length ? 'border-primary bg-primary' : 'border-input',
                    isVerifying && 'animate-skeleton',
                  )}
                />
              ))}
            </p>
            <Keypad onKey={press} size="md" />
            <p role="alert" className="mt-4 min-h-10 text-sm text-red-text">
              {error}
            </p>
          </>
        ) : (
          <>
            <p className="mt-2 mb-6 text-base text-muted-foreground">
              {t('pin.offline', 'Your PIN cannot be checked without a connection. You can continue with cash sales')}
            </p>
            <TouchButton variant="primary" isLarge onClick={onGoOn}>
              {t('pin.goOn', 'Continue with cash')}
            </TouchButton>
          </>
        )}
      </section>
    </div>
  )
}
