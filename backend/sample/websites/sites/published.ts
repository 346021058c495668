type Site = {
  css: string
  pages: { name: string; slug: string; html: string }[]
  seo: { pageTitle: string; metaDescription: string }
}

/** The documents that visitors get of a site, and last the one into which its shop puts what it adds. */
export function publishedDocuments({ css, pages, seo }: Site): string[] {
  const draw = (title: string, body: string) =>
    `<!DOCTYPE html><html lang="en"><head><meta charset="UTF-8"><meta name="viewport" content="width=device-width, initial-scale=1.0"><title>${title}</title><meta name="description" content="${seo.metaDescription}"><link rel="stylesheet" href="/fonts/documents.css"><style>${css}</style></head><body>${body}</body></html>`.replaceAll(
      /(<a\b[^>]*? href=")\/(?!\/)/g,
      '$1site:/',
    )
  const [first] = pages
  const frame = (first?.html ?? '').replace(/(<\/header>)[\s\S]*(<footer)/, '$1<main><!--content--></main>$2')
  return [
    ...pages.map(({ name, slug, html }) => draw(slug ? `${name} · ${seo.pageTitle}` : seo.pageTitle, html)),
    draw(seo.pageTitle, frame),
  ]
}
