import type { MarginPlace } from '~/shared/writing/document/pageSettings'

type Props = {
  zone: MarginPlace
  /** Which of its three parts say something. */
  slots: boolean[]
}

/** A strip of a page with the parts of a header or footer that are filled. */
export function HeaderFooterLayoutThumbnail({ zone, slots }: Props) {
  const isHeader = zone === 'header'
  return (
    <span
      aria-hidden
      className={`flex h-14 w-24 gap-1.5 rounded-xs border bg-white p-2 ${isHeader ? 'flex-col' : 'flex-col-reverse'}`}
    >
      <span
        className={`flex justify-between border-dashed border-[#c5c3bf] ${isHeader ? 'border-b pb-1.5' : 'border-t pt-1.5'}`}
      >
        {slots.map((isFilled, slot) => (
          // oxlint-disable-next-line react/no-array-index-key -- start, middle and end
          <span key={slot} className={`h-1 w-5 rounded-full ${isFilled ? 'bg-[#121a2b]' : ''}`} />
        ))}
      </span>
      <span className="h-1 w-full rounded-full bg-[#e4e2dd]" />
      <span className="h-1 w-4/5 rounded-full bg-[#e4e2dd]" />
    </span>
  )
}
