import { type BuiltPage, belongsTo } from '~/shared/builder/pages/builtPages'

/** Header and footer of a page. */
export function partsAround(markup: string): { header: string; footer: string } {
  const page = new DOMParser().parseFromString(markup, 'text/html')
  return {
    header: page.querySelector('header')?.outerHTML ?? '',
    footer: [...page.querySelectorAll('footer')].at(-1)?.outerHTML ?? '',
  }
}

/** With what a further page of a site begins: visitors come from there to all others. */
export function frameOfPage({ html, styles }: BuiltPage): Pick<BuiltPage, 'component' | 'styles' | 'html'> {
  const { header, footer } = partsAround(html)
  const ids = new Set([...(header + footer).matchAll(/\sid="([^"]+)"/g)].map(([, id = '']) => id))
  return {
    component: header + footer,
    styles: styles.filter((rule) => belongsTo(rule, ids)),
    html: header + footer,
  }
}
