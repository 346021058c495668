/*
 * Lists typefaces by name, each with a sample line, its known weights and, for editors, the button
 * for kits. The parent holds which one is open and is told of each press. A sample asks for its
 * typeface when it is mounted, and that is put off until its row is seen.
 */
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { weightsOf } from '~/shared/fonts/fontWeights'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { FontInKit } from './FontInKit'

type Props = { families: string[]; openName: string | null; canEdit: boolean; onOpen: (name: string) => void }

/** Typefaces, each in a line of its own letters. Those out of view are not loaded. */
export function FontList({ families, openName, canEdit, onOpen }: Props) {
  // The button lies under the whole row, and the text lets the pointer through to it. The kit
  // button comes later and is positioned too, so it stays on top and can be pressed without
  // opening the row.
  return (
    <ul>
      {families.map((family) => (
        <li key={family} className="relative flex min-h-24 items-center gap-4 border-b py-4 last:border-0">
          <button
            type="button"
            aria-label={family}
            aria-pressed={openName === family}
            onClick={() => onOpen(family)}
            className="absolute inset-x-0 inset-y-1 rounded-md hover:bg-hover aria-pressed:bg-hover"
          />
          <div className="pointer-events-none relative min-w-0 flex-1 px-2">
            <WhenSeen className="min-h-9">{() => <SampleLine family={family} />}</WhenSeen>
            <p className="mt-1 text-sm text-muted-foreground">
              <b className="font-medium text-foreground">{family}</b>
              {weightsOf(family).length > 0 && ` · ${weightsOf(family).join(', ')}`}
            </p>
          </div>
          {canEdit && (
            <span className="relative pe-2">
              <FontInKit family={family} />
            </span>
          )}
        </li>
      ))}
    </ul>
  )
}

/**
 * Quotes are cut from the name because it is set between quotes in the style, where one of its own
 * would end it early.
 */
function SampleLine({ family }: { family: string }) {
  const { t } = useTranslation('brand')
  useEffect(() => void ensureFontLoaded(family), [family])
  return (
    <p style={{ fontFamily: `"${family.replace(/"/g, '')}"` }} className="truncate text-2xl">
      {t('kit.pangram', 'The quick brown fox jumps over the lazy dog')}
    </p>
  )
}
