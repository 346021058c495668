import { classes } from '~/shared/ui/classes'

/** What stands at the start, in the middle and at the end of a margin. One text alone has the whole line. */
export function MarginTexts({ texts }: { texts: string[] }) {
  const isAlone = texts.filter(Boolean).length === 1
  return texts.map((text, index) => (
    // oxlint-disable-next-line react/no-array-index-key -- start, middle and end
    <span key={index} className={classes('nth-2:text-center nth-3:text-end', isAlone && 'col-span-3 empty:hidden')}>
      {text}
    </span>
  ))
}
