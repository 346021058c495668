import { useTranslation } from '~/packages/core/languages/useTranslation'

const keys: [key: string, letters?: string][] = [
  ['1'],
  ['2', 'ABC'],
  ['3', 'DEF'],
  ['4', 'GHI'],
  ['5', 'JKL'],
  ['6', 'MNO'],
  ['7', 'PQRS'],
  ['8', 'TUV'],
  ['9', 'WXYZ'],
  ['*'],
  ['0', '+'],
  ['#'],
]

/** The keys of a telephone. */
export function DialPad({ onDigit }: { onDigit: (key: string) => void }) {
  const { t } = useTranslation('calls')
  return (
    // Telephones have the same keys everywhere.
    <fieldset dir="ltr" aria-label={t('phone.pad', 'Dial pad')} className="grid grid-cols-3 gap-2">
      {keys.map(([key, letters]) => (
        <button
          key={key}
          type="button"
          onClick={() => onDigit(key)}
          className="flex h-14 flex-col items-center justify-center rounded-md bg-muted text-foreground select-none hover:bg-raised md:h-11"
        >
          <span className="heading text-lg leading-5">{key}</span>
          {letters && (
            <span aria-hidden className="text-2xs leading-3 text-muted-foreground">
              {letters}
            </span>
          )}
        </button>
      ))}
    </fieldset>
  )
}
