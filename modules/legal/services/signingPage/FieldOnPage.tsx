import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { Check } from 'lucide-react'
import { useEffect, useRef, type MouseEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { attachmentName, isPicture, type OpenedSigning, type SigningField } from '~/packages/core/signing/openedSigning'
import { standsAtRight } from '~/packages/core/signing/envelopeFields'
import { fitAnswer } from '~/packages/core/signing/fitAnswer'
import { writeFieldDate } from '~/packages/core/signing/writeFieldDate'
import { classes } from '~/shared/ui/classes'
import { useFieldName } from './useFieldName'
import { isMissing } from './signingFields'

type Props = {
  field: SigningField
  page: OpenedSigning['pages'][number]
  /** Carries the marker that leads through the document, and is scrolled to. */
  isCurrent: boolean
  /** Changes whenever somebody is to be led to the current one again. */
  asked: number
  /** Is being filled in. */
  isOpen: boolean
  onOpen: () => void
}

/** Where a field stands, and the words in it as they will stand in the finished file. */
function writtenOn(field: SigningField, page: Props['page']) {
  const { type, dateFormat, value, x, y, width, height } = field
  const isWritten = value !== '' && !isPicture(field) && type !== 'checkbox'
  const answer =
    type === 'date' ? writeFieldDate(value, dateFormat) : type === 'attachment' ? attachmentName(value) : value
  const words = isWritten ? answer : ''
  const { lines, size, lineHeight } = fitAnswer(words, { width: width * page.width, height: height * page.height })
  /** In shares of the page's width. */
  const share = (points: number) => `${(points / page.width) * 100}cqw`
  const style = {
    left: `${x * 100}%`,
    top: `${y * 100}%`,
    width: `${width * 100}%`,
    height: `${height * 100}%`,
    fontSize: share(size),
    lineHeight: share(lineHeight),
  }
  return { words, lines, style, dir: standsAtRight(field, words) ? 'rtl' : 'ltr' }
}

function Ink({ field, page }: Pick<Props, 'field' | 'page'>) {
  const { type, value } = field
  const { words, lines, dir } = writtenOn(field, page)
  return (
    <>
      {type === 'checkbox' && value && <Check className="size-full" aria-hidden />}
      {isPicture(field) && value && (
        <img
          src={value}
          alt=""
          className={classes('size-full object-contain', dir === 'rtl' ? 'object-right' : 'object-left')}
        />
      )}
      {words && (
        <span className="whitespace-pre">
          {lines.map((line, index) => (
            // oxlint-disable-next-line react/no-array-index-key -- lines have nothing else
            <span
              key={index}
              className="block [text-align:-webkit-match-parent] [text-align:match-parent] [unicode-bidi:plaintext]"
            >
              {line}
            </span>
          ))}
        </span>
      )}
    </>
  )
}

/** What somebody else has filled in before. */
export function FilledField({ field, page }: Pick<Props, 'field' | 'page'>) {
  const name = useFieldName()(field)
  const { words, style, dir } = writtenOn(field, page)
  return (
    <span style={style} dir={dir} className="absolute flex items-center text-start text-[#1a1a2e]">
      <span className="sr-only">{[words, name].filter(Boolean).join(comma())}</span>
      <span aria-hidden className="contents">
        <Ink field={field} page={page} />
      </span>
    </span>
  )
}

/** On paper made small for a phone, what can be touched of one field reaches over the next: the nearest one is meant. */
function fieldMeant({ currentTarget: field, clientX, clientY, detail }: MouseEvent<HTMLElement>): HTMLElement {
  // From a keyboard there is no place.
  if (detail === 0) return field
  const distanceOf = (one: HTMLElement) => {
    const { left, right, top, bottom } = one.getBoundingClientRect()
    return Math.hypot(Math.max(left - clientX, 0, clientX - right), Math.max(top - clientY, 0, clientY - bottom))
  }
  const all = Array.from(field.parentElement?.querySelectorAll<HTMLElement>(':scope > button') ?? [])
  return all.reduce((best, one) => (distanceOf(one) < distanceOf(best) ? one : best), field)
}

/** A field where it stands on the document, with what is filled in. */
export function FieldOnPage({ field, page, isCurrent, asked, isOpen, onOpen }: Props) {
  const { t } = useTranslation('signing')
  const { type, value, x, width } = field
  const name = useFieldName()(field)
  const place = useRef<HTMLButtonElement>(null)
  const isFirst = useRef(true)
  useEffect(() => {
    // Reading begins at the top. What is filled in stays in view above the sheet of a phone.
    if (isOpen) place.current?.scrollIntoView({ block: 'start', inline: 'center' })
    else if (isCurrent && !isFirst.current) {
      place.current?.scrollIntoView({ block: 'center', inline: 'center', behavior: 'smooth' })
    }
    isFirst.current = false
  }, [isCurrent, isOpen, asked])
  /** Its marker stands in the margin of the page, where it covers no words. */
  const isAtEnd = x + width / 2 > 0.5
  const { style, words, dir } = writtenOn(field, page)
  return (
    <button
      ref={place}
      type="button"
      aria-label={[words, value ? `${name}${colon()}${t('filled', 'filled in')}` : name].filter(Boolean).join(comma())}
      aria-current={isCurrent || undefined}
      onClick={(event) => {
        const meant = fieldMeant(event)
        if (meant === event.currentTarget) onOpen()
        else meant.click()
      }}
      style={style}
      dir={dir}
      className={classes(
        'absolute flex scroll-my-24 items-center rounded-xs text-start text-[#1a1a2e] touch-target',
        value ? 'hover:ring-1 hover:ring-primary/40' : 'justify-center bg-primary/10 ring-1 ring-primary/50',
        isCurrent && 'ring-2! ring-primary!',
      )}
    >
      <Ink field={field} page={page} />
      {/* It shrinks with the paper, and the field is called so anyway. */}
      {!value && type !== 'checkbox' && (
        <span aria-hidden className="truncate px-1 opacity-70">
          {name}
        </span>
      )}
      {isCurrent && isMissing(field) && (
        // Drawn by the style sheet: it is no part of what the field is called.
        <span
          data-words={t('next', 'Next')}
          style={{ [isAtEnd ? 'right' : 'left']: `${(-100 * (isAtEnd ? 1 - x - width : x)) / width}%` }}
          className="absolute rounded-sm bg-primary px-1 py-1 text-2xs leading-none font-semibold text-primary-foreground before:content-[attr(data-words)]"
        />
      )}
    </button>
  )
}
