/*
 * Lets the cashier choose cash or card and the amount, and holds the rules for how an amount is
 * typed. The state is one `Paying` object owned by the parent: each tab, quick choice and key
 * builds a new one and passes it to `onChange`. `givenIn` reads the amount from it, here for
 * display and in the foot for the next step, so both go by the same number. With nothing due, the
 * inputs give way to a short message.
 */
import { Banknote, ChevronLeft, CreditCard, Pencil } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { coinDigits } from '~/packages/core/coins'
import { classes } from '~/shared/ui/classes'
import { writeExactly, writeMoney } from '~/shared/ui/money'
import { Keypad } from './Keypad'
import { cashChoices, type Payment } from '~/modules/retail/services/sale/sale'

/**
 * `typed` stays a string, so that unfinished input such as "12." survives between two keys. It
 * always has "." as its decimal sign, whatever the language shows.
 */
export type Paying = {
  method: Payment['method']
  /** As it is typed; empty until somebody has chosen an amount. */
  typed: string
  /** By card the whole rest is meant until somebody types another amount. */
  isOther: boolean
}

/**
 * Cash with nothing typed gives no amount, so the next button rests until somebody chooses one.
 */
export const firstPaying: Paying = { method: 'cash', typed: '', isOther: false }

/** The amount that the next button takes. */
export function givenIn({ method, typed, isOther }: Paying, due: number): number | undefined {
  // `typed` isn't read in this case. The amount follows `due`, so it stays right when another
  // payment lowers the rest.
  if (method === 'card' && !isOther) return due
  // An empty string becomes 0 and "12." becomes 12. Zero counts as no amount, so "0." on the way
  // to "0.50" doesn't enable the next button yet.
  const amount = Number(typed)
  return amount > 0 ? amount : undefined
}

/**
 * Returns the text after one key, or the old text if the key doesn't fit. `digits` is the number
 * of decimals that the currency has.
 */
const press = (typed: string, key: string, digits: number): string => {
  // On an empty text this stays empty.
  if (key === 'Backspace') return typed.slice(0, -1)
  // A decimal sign typed first gets a zero before it: "" becomes "0.". A lone "0" is replaced by
  // the next digit, so "0" and 5 make "5" and not "05".
  const next = key === '.' ? `${typed || '0'}.` : typed === '0' ? key : typed + key
  // With two decimals up to seven digits fit before the sign and two after it: "12.34" takes no
  // further digit, and a second "." is refused. A currency without decimals allows nine digits and
  // no sign. Every part may be empty, or input could never begin.
  const isAmount = new RegExp(digits > 0 ? `^\\d{0,7}(\\.\\d{0,${digits}})?$` : String.raw`^\d{0,9}$`)
  return isAmount.test(next) ? next : typed
}

type Props = {
  paying: Paying
  onChange: (paying: Paying) => void
  due: number
  currency: string
  /** The sale is being closed. */
  isBusy: boolean
  onBack: () => void
}

/** Takes the products' place while a sale is paid. */
export function PaymentPanel({ isBusy, onBack, ...amounts }: Props) {
  const { t } = useTranslation('retail')
  return (
    <div className="flex min-w-0 flex-1 flex-col overflow-y-auto bg-background">
      <div className="flex h-16 shrink-0 items-center px-4 max-md:h-14">
        <button
          type="button"
          disabled={isBusy}
          onClick={onBack}
          className="epos-button flex items-center gap-2 rounded-md px-2 text-base font-medium text-muted-foreground hover:bg-hover disabled:opacity-50"
        >
          <ChevronLeft size={18} aria-hidden />
          {t('backToSale', 'Back to sale')}
        </button>
      </div>
      {amounts.due > 0 ? (
        <Amounts {...amounts} />
      ) : (
        <p className="heading flex flex-1 items-center justify-center pb-16 text-xl">
          {t('nothingDue', 'Nothing left to pay')}
        </p>
      )}
    </div>
  )
}

/**
 * Mounted only while something is due. The keypad in it listens to the whole window, so typed
 * digits have no effect here once the sale is covered, or while a card takes the full rest.
 */
function Amounts({ paying, onChange, due, currency }: Omit<Props, 'isBusy' | 'onBack'>) {
  const { t, i18n } = useTranslation('retail')
  const isOnline = useOnline()
  const money = (sum: number) => writeExactly(sum, currency, i18n.language)
  const digits = coinDigits(currency)
  // Formats 1.5 and picks out the sign between the digits, which gives "," in German and "." in
  // English. It is for display only; the key still sends ".".
  const sign = new Intl.NumberFormat(i18n.language).formatToParts(1.5).find(({ type }) => type === 'decimal')?.value
  const isCash = paying.method === 'cash'
  // Also marks the quick choice that equals the amount, whether it was tapped or typed.
  const given = givenIn(paying, due)
  // `as const` keeps "cash" and "card" as literal types, which `onChange` needs for `method`.
  const tabs = [
    { method: 'cash', icon: Banknote, label: t('cash', 'Cash') },
    { method: 'card', icon: CreditCard, label: t('card', 'Card') },
  ] as const
  // Pressing a tab clears the typed amount, so a sum meant as cash isn't carried over to the card.
  // A quick choice replaces `typed` and doesn't add to it, and keys go on from there: 20 followed
  // by 5 reads 205. Another amount by card also starts empty, so the next button rests again until
  // something is typed.
  return (
    <div className="mx-auto flex w-full max-w-[640px] flex-1 flex-col justify-center px-4 pb-8 max-md:pb-3 lg:pb-16">
      <div
        role="tablist"
        aria-label={t('payBy', 'Pay by')}
        className="grid grid-cols-2 gap-1 rounded-lg bg-muted p-1 text-lg font-medium"
      >
        {tabs.map(({ method, icon: Icon, label }) => (
          <button
            key={method}
            type="button"
            role="tab"
            aria-selected={paying.method === method}
            disabled={method === 'card' && !isOnline}
            onClick={() => onChange({ method, typed: '', isOther: false })}
            className={classes(
              'flex h-13 items-center justify-center gap-2.5 rounded-md disabled:opacity-50',
              paying.method === method ? 'bg-raised shadow-sm' : 'text-muted-foreground',
            )}
          >
            <Icon size={20} className={classes(paying.method === method && 'text-primary-text')} aria-hidden />
            {label}
          </button>
        ))}
      </div>
      {!isOnline && (
        <p className="mt-3 text-sm text-amber-text">
          {t('offlineCash', 'Cards and points need a connection. You can still sell for cash')}
        </p>
      )}
      {isCash || paying.isOther ? (
        <div className="mt-8 grid gap-8 max-md:mt-4 max-md:gap-4 lg:grid-cols-[1fr_288px]">
          <div className="flex flex-col">
            <p className="text-base text-muted-foreground">
              {isCash ? t('cashReceived', 'Cash received') : t('cardAmount', 'Amount by card')}
            </p>
            <p className="heading tnum mt-1 text-[44px] leading-[52px] tracking-tight">
              {given === undefined ? <span className="text-subtle-foreground">{money(0)}</span> : money(given)}
            </p>
            {isCash && (
              <div className="mt-auto grid grid-cols-2 gap-2 pt-4 max-lg:grid-cols-3">
                {cashChoices(due, currency).map((sum) => (
                  <button
                    key={sum}
                    type="button"
                    aria-pressed={given === sum}
                    onClick={() => onChange({ ...paying, typed: String(sum) })}
                    className={classes(
                      'touch-active tnum h-[74px] rounded-md text-lg font-medium max-lg:h-14 max-md:nth-[n+4]:hidden',
                      given === sum
                        ? 'bg-primary-soft text-primary-text ring-2 ring-primary'
                        : 'border border-input/70 bg-card shadow-xs',
                    )}
                  >
                    {sum === due ? money(sum) : writeMoney(sum, currency, i18n.language)}
                  </button>
                ))}
              </div>
            )}
          </div>
          <Keypad
            decimalSign={digits > 0 ? sign : undefined}
            onKey={(key) => onChange({ ...paying, typed: press(paying.typed, key, digits) })}
          />
        </div>
      ) : (
        <div className="mt-8 flex min-h-60 flex-col items-center justify-center text-center lg:h-[344px]">
          <p className="text-base text-muted-foreground">
            {t('typeIntoTerminal', 'Type this amount into the card terminal')}
          </p>
          <p className="heading tnum mt-2 text-[64px] leading-[72px] tracking-tight max-md:text-[44px]">{money(due)}</p>
          <button
            type="button"
            onClick={() => onChange({ ...paying, isOther: true, typed: '' })}
            className="epos-button mt-6 flex items-center gap-2 rounded-md px-4 text-base font-medium text-muted-foreground hover:bg-hover"
          >
            <Pencil size={18} aria-hidden />
            {t('otherAmount', 'Another amount')}
          </button>
        </div>
      )}
    </div>
  )
}
