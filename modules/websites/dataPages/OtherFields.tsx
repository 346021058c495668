import { useMemo } from 'react'
import { useWebsite } from '~/modules/websites/screen/websiteEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { collectPlaceholders } from './placeholders'

export const fieldRow = 'flex min-h-9 w-full items-center gap-2 rounded-md px-2 text-start text-sm hover:bg-hover'

export function Heading({ children }: { children: string }) {
  return <h3 className="text-xs font-medium text-muted-foreground">{children}</h3>
}

type OtherField = { page: { id: string; name: string }; key: string; at: number }

/** The fields of all pages but the one in view. The builder holds only pages that somebody has looked at. */
export function useOtherFields(): OtherField[] {
  const website = useWebsite()
  const current = useObservable(website.current)
  const content = useObservable(website.content)
  return useMemo(() => {
    const others = (content && website.read()).pages.filter(({ id }) => id !== current)
    return others.flatMap((page) => {
      const { body } = new DOMParser().parseFromString(page.html, 'text/html')
      return [...body.querySelectorAll<HTMLElement>('[data-ph]')].map(({ dataset }, at) => ({
        page,
        key: dataset.ph ?? '',
        at,
      }))
    })
  }, [website, current, content])
}

/** Each leads to its place. */
export function OtherFields({ fields }: { fields: OtherField[] }) {
  const { t } = useTranslation('sites')
  const website = useWebsite()
  if (fields.length === 0) return null
  const goTo = ({ page, at }: OtherField) => {
    website.show(page.id)
    const builder = website.builder.get()
    const there = builder && collectPlaceholders(builder).filter(({ pageId }) => pageId === page.id)[at]
    if (there) builder.select(there.component)
  }
  return (
    <section className="grid gap-1.5">
      <Heading>{t('data.otherFields', 'Fields on other pages')}</Heading>
      <ul className="-mx-2">
        {fields.map((field) => (
          <li key={`${field.page.id} ${field.at}`}>
            <button type="button" className={fieldRow} onClick={() => goTo(field)}>
              <code className="shrink-0 font-mono text-2xs text-primary-text">{field.key}</code>
              <span className="min-w-0 flex-1 truncate text-muted-foreground">{field.page.name}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
