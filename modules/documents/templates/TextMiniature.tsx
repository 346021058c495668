import { useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useMemo } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { classes } from '~/shared/ui/classes'
import { type PreviewLine, previewLines } from './previewLines'
import { textTemplateQuery } from './textTemplate'

const looks: Record<PreviewLine['kind'], string> = {
  title: 'mb-0.5 text-[8px]/[10px] font-semibold text-[#121a2b]',
  heading: 'mt-1 text-[6px]/[8px] font-semibold text-[#121a2b]',
  text: 'text-[4.5px]/[6.5px]',
  bullet: 'ps-1 text-[4.5px]/[6.5px]',
  row: 'border-b border-[#e5e3de] text-[4.5px]/[7px]',
  gap: 'h-1.5',
}

const sheet = 'pointer-events-none block h-[148px] w-[105px] shrink-0 overflow-hidden rounded-xs bg-white shadow-sm'

/** A text as a small page, drawn of its words alone. */
export function TextMiniature({ content }: { content: string }) {
  const lines = useMemo(() => previewLines(content), [content])
  if (lines.length === 0)
    return (
      <span aria-hidden className={classes(sheet, 'flex items-center justify-center')}>
        <FileText size={20} className="text-[#c5c3bf]" />
      </span>
    )
  return (
    <span aria-hidden className={classes(sheet, 'px-2.5 py-3 text-start text-[#535a6a]')}>
      {lines.map(({ kind, text }, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- they never move
        <span key={at} className={classes('block truncate', looks[kind])}>
          {kind === 'bullet' ? `• ${text}` : text}
        </span>
      ))}
    </span>
  )
}

/** The same of a template without a stored picture, whose text is fetched for it. */
export function TemplateMiniature({ id }: { id: string }) {
  const { data } = useQuery(textTemplateQuery(id, useWorkspaceId()))
  if (!data) return <span aria-hidden className={classes(sheet, 'animate-skeleton')} />
  return <TextMiniature content={data.html} />
}
