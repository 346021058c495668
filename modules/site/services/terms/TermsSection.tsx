/*
 * Draws an agreement from its data. A section shows its heading, then its blocks in order, then
 * its subsections through the same component one level deeper, while `Block` picks the markup by
 * the kind of each block. `InfoTile` stands apart from this and shows a single labelled value.
 */
import type { LucideIcon } from 'lucide-react'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import type { AgreementBlock, AgreementSection } from './terms'

/**
 * Each check narrows the type, and what is left at the end is drawn as a table. A new kind needs
 * its own branch before that, unless it has `headings` and `rows` too.
 */
function Block({ block }: { block: AgreementBlock }) {
  if (block.kind === 'text') return <p className="site-text mt-4">{block.text}</p>
  // The text of an item is its key, so the items of one list have to differ.
  if (block.kind === 'list') {
    return (
      <ul className="site-text mt-4 list-disc ps-6">
        {block.items.map((item) => (
          <li key={item}>{item}</li>
        ))}
      </ul>
    )
  }
  if (block.kind === 'callout') {
    return (
      <p className="site-text mt-4 border-s-4 border-primary bg-primary-soft px-5 py-4">
        <b className="block text-base font-medium text-primary-text">{block.label}</b>
        {block.text}
      </p>
    )
  }
  // Rows are keyed by their first cell, which therefore must not repeat within a table. On narrow
  // screens the table keeps its minimum width and scrolls inside its region instead of widening
  // the page.
  return (
    <ScrollRegion className="mt-4 overflow-x-auto">
      <table className="w-full min-w-100 text-start text-lg">
        <thead>
          <tr className="border-b text-muted-foreground">
            {block.headings.map((heading) => (
              <th key={heading} className="py-2 pe-4 text-start font-medium">
                {heading}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {block.rows.map((cells) => (
            <tr key={cells[0]} className="border-b align-top">
              {cells.map((cell, index) => (
                <td key={index} className="py-2 pe-4">
                  {cell}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </ScrollRegion>
  )
}

/**
 * Callers leave out `depth`; the recursion counts it up. Only depth 0 gets an `h2` with the bar
 * below it, and everything deeper an `h3`, at depth 2 as at depth 1.
 */
export function TermsSection({ section, depth = 0 }: { section: AgreementSection; depth?: number }) {
  // Without subsections the list is empty, which ends the recursion.
  const { id, number, title, blocks, subsections = [] } = section
  // `id` is the target for links to the section. The scroll margin is larger than the height of
  // the sticky header, so a heading that is jumped to does not end up beneath it.
  return (
    <section id={id} className={depth === 0 ? 'mt-14 scroll-mt-24' : 'mt-8 scroll-mt-24'}>
      {depth === 0 ? (
        <>
          <h2 className="heading text-3xl">
            {number} {title}
          </h2>
          <span className="mt-3 block h-1 w-12 bg-primary" />
        </>
      ) : (
        <h3 className="site-name">
          {number} {title}
        </h3>
      )}
      {blocks.map((block, index) => (
        <Block key={index} block={block} />
      ))}
      {subsections.map((subsection) => (
        <TermsSection key={subsection.id} section={subsection} depth={depth + 1} />
      ))}
    </section>
  )
}

type TileProps = { icon: LucideIcon; label: string; value: string }

/**
 * The icon is renamed with a capital because JSX takes lowercase names for HTML elements. A long
 * value is cut off on one line, which `min-w-0` makes possible in a grid or flex row, and `title`
 * still gives it in full.
 */
export const InfoTile = ({ icon: Icon, label, value }: TileProps) => (
  <div className="min-w-0 border-t pt-3">
    <p className="flex items-center gap-2 text-xs text-muted-foreground uppercase">
      <Icon size={14} aria-hidden /> {label}
    </p>
    <p title={value} className="mt-1 truncate font-mono text-base">
      {value}
    </p>
  </div>
)
