import { useMemo } from 'react'
import { useWebsite } from '~/modules/websites/screen/websiteEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'

export const fieldRow = 'flex min-h-9 w-full items-center gap-2 rounded-md px-2 text-start text-sm hover:bg-hover'

export function Heading({ children }: { children: string }) {
  return <h3 className="text-xs font-medium text-muted-foreground">{children}</h3>
}

type OtherField = { id: string; page: { id: string; name: string }; key: string }

/** The fields of all pages but the one in view. */
export function useOtherFields(): OtherField[] {
  const website = useWebsite()
  const current = useObservable(website.current)
  return useMemo(
    () =>
      website
        .read()
        .pages.filter(({ id }) => id !== current)
        .flatMap(({ id, name, html }) =>
          [...new DOMParser().parseFromString(html, 'text/html').querySelectorAll('[data-ph]')].map((element, at) => ({
            id: `${id} ${at}`,
            page: { id, name },
            key: element.getAttribute('data-ph') ?? '',
          })),
        ),
    [website, current],
  )
}

export function OtherFields({ fields }: { fields: OtherField[] }) {
  const { t } = useTranslation('sites')
  const website = useWebsite()
  if (fields.length === 0) return null
  return (
    <section className="grid gap-1.5">
      <Heading>{t('data.otherFields', 'Fields on other pages')}</Heading>
      <ul className="-mx-2">
        {fields.map(({ id, key, page }) => (
          <li key={id}>
            <button type="button" className={fieldRow} onClick={() => website.show(page.id)}>
              <code className="shrink-0 font-mono text-2xs text-primary-text">{key}</code>
              <span className="min-w-0 flex-1 truncate text-muted-foreground">{page.name}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
