const scripts = [
  /<script\b[^>]*\btype=["']module["'][^>]*\bsrc=["']([^"']+\.js)["']/g,
  /<link\b[^>]*\brel=["']modulepreload["'][^>]*\bhref=["']([^"']+\.js)["']/g,
  /<link\b[^>]*\bhref=["']([^"']+\.js)["'][^>]*\brel=["']modulepreload["']/g,
]

/** The scripts that a page document starts with, the entry first. */
export function extractCriticalUrls(document: string): string[] {
  const found = scripts.flatMap((pattern) => [...document.matchAll(pattern)].map(([, address = '']) => address))
  return [...new Set(found)]
}
