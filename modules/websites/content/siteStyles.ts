import type { SiteCompany } from '~/shared/builder/useCompany'
import { fontStack } from '~/packages/core/documents/webFonts'

export type Looks = Partial<Pick<SiteCompany, 'fontBody' | 'fontHeading' | 'accentColor'>>

/** What each new site begins with, in the looks of its brand. It says little, so that whatever people set holds. */
export const baseStylesOf = ({
  fontBody,
  fontHeading,
  accentColor,
}: Looks): string => `*,*::before,*::after{box-sizing:border-box}
body{margin:0;font-family:${fontStack([fontBody || 'Golos Text'])};font-size:17px;line-height:1.6;color:#1d2433;background-color:#ffffff}
h1,h2,h3,h4,h5,h6{font-family:${fontStack([fontHeading || 'Funnel Display'])};font-weight:600;line-height:1.12;margin:0 0 16px 0}
h1{font-size:64px}
h2{font-size:40px}
h3{font-size:22px}
p{margin:0 0 16px 0}
img{max-width:100%}${/^#[\da-f]{3,8}$/i.test(accentColor ?? '') ? `\na{color:${accentColor}}` : ''}`

export const baseStyles = baseStylesOf({})

/** Those of the blocks. A site gets them with its first block. */
export const blockStyles = `.site-section{padding:72px 56px}
.site-bar{display:flex;flex-wrap:wrap;align-items:center;justify-content:space-between;row-gap:12px;column-gap:32px;padding:24px 56px}
.site-links{display:flex;flex-wrap:wrap;row-gap:8px;column-gap:28px}
.site-links a{color:inherit;text-decoration-line:none}
.site-columns{display:grid;grid-template-columns:repeat(3,minmax(0,1fr));row-gap:32px;column-gap:32px}
.site-columns-2{grid-template-columns:repeat(2,minmax(0,1fr))}
.site-columns-4{grid-template-columns:repeat(4,minmax(0,1fr))}
.site-halves{display:grid;grid-template-columns:repeat(2,minmax(0,1fr));align-items:center;row-gap:32px;column-gap:56px}
.site-narrow{max-width:720px;margin:0 auto 0 auto}
.site-picture{display:block;width:100%;height:auto;border-radius:8px}
.site-button{display:inline-block;padding:12px 22px;border-radius:6px;background-color:#1d2433;color:#ffffff;text-decoration-line:none;font-weight:600;border-width:0;font-size:inherit;font-family:inherit;cursor:pointer}
.site-row{display:flex;justify-content:space-between;column-gap:24px;padding:14px 0 14px 0;border-bottom:1px solid rgba(29,36,51,0.16)}
.site-field{display:block;width:100%;padding:11px 14px;margin:4px 0 16px 0;border:1px solid rgba(29,36,51,0.3);border-radius:6px;font-family:inherit;font-size:inherit;background-color:#ffffff}
.site-film{position:relative;width:100%;aspect-ratio:16/9}
.site-film iframe,.site-film video{position:absolute;top:0;left:0;width:100%;height:100%;border-width:0;border-radius:8px}
.site-line{border-width:0;border-top:1px solid rgba(29,36,51,0.16);margin:32px 0 32px 0}
@media (max-width:991px){.site-section{padding:56px 32px}.site-bar{padding:20px 32px}.site-halves{column-gap:32px}h1{font-size:48px}h2{font-size:34px}}
@media (max-width:479px){.site-section{padding:40px 20px}.site-bar{padding:16px 20px}.site-columns{grid-template-columns:repeat(1,minmax(0,1fr));row-gap:24px}.site-halves{grid-template-columns:repeat(1,minmax(0,1fr));row-gap:24px}h1{font-size:38px}h2{font-size:28px}}`
