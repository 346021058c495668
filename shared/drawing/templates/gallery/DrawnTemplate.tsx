import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { templateContentQuery } from '~/shared/drawing/templates/templateContent'

type Props = { id: string; language: string; picture: ReactNode }

/** The first page of a template, as large as it fits into its place; its picture where it has none to draw. */
export function DrawnTemplate({ id, language, picture }: Props) {
  const { data, isPending } = useQuery(templateContentQuery(id, language))
  const page = data?.pages[0]
  if (isPending) return null
  return (
    <span className="flex size-full items-center justify-center [container-type:size]">
      {page ? (
        <span
          className="block overflow-hidden rounded-xs bg-card shadow-sm"
          style={{ width: `min(100cqw, ${(100 * page.width) / page.height}cqh)` }}
        >
          <WholePage page={page} />
        </span>
      ) : (
        picture
      )}
    </span>
  )
}
