/*
 * Builds the complete style element for a document in one of nine looks. Each look is a short
 * record of colours, typefaces and its own CSS rules, put together once when the module loads. For
 * a given id, the colours and typefaces become custom properties on the document's root class, and
 * the rules shared by all looks read them from there. The look's own rules follow the shared ones
 * and the print rules come last, so the cascade depends on that order. Up to the last step the
 * rules write "&" for the root class.
 */
import { fontImport } from '~/packages/core/documents/webFonts'

/**
 * An id is both the key into setLooks and the end of a class name: 'modern' styles only what
 * stands inside an element with the class zorvex-doc--modern. Renaming one therefore means
 * changing the markup too. A new id needs an entry in setLooks before the types agree, and 'slate'
 * is also compared by name in stylesheetOf.
 */
export type SetId =
  | 'executive'
  | 'modern'
  | 'creative'
  | 'classic'
  | 'fresh'
  | 'slate'
  | 'bigtype'
  | 'circus'
  | 'editorial'

/**
 * All of these strings go into the style sheet as they stand. Each value must be valid CSS by
 * itself, without a semicolon or closing brace, or it would end its declaration early and spoil
 * the rules after it.
 */
type Look = {
  /**
   * This colour, secondary and accent are only fallbacks: where the document defines
   * --brand-primary, --brand-secondary or --brand-accent, those win in every set.
   */
  primary: string
  secondary: string
  accent: string
  /**
   * No brand variable replaces ink, muted or page. Text and background thus stay a matched pair
   * whatever colours a brand brings, so change them together.
   */
  ink: string
  muted: string
  /**
   * Besides the background, this is the text colour of the common amount-due bar, which lies on
   * the primary colour. In executive that gives #fbfaf7 on #16243a. A set whose page is too close
   * to its primary must set the bar's colour in its changes, as slate does with #fff.
   */
  page: string
  panel: string
  line: string
  /**
   * Reaches only rules that read --radius, such as boxed parties, the amount-due bar and cover
   * slides. Several sets write their other corners as plain numbers in changes: fresh has 18px
   * here and again for its table, parties and totals, so a new value has to be entered in both
   * places.
   */
  radius: string
  /**
   * A whole font-family list, not a single name. The rules put it at the end of font shorthands,
   * as in 700 36px/1.1 var(--f-head), so a broken list loses the size and weight of that
   * declaration as well.
   */
  heading: string
  body: string
  /**
   * The typefaces to load, by bare name. They must cover the first names in heading and body and
   * those written out in changes, otherwise readers without the font installed see Georgia or the
   * system font. Classic lists one because both of its stacks begin with Libre Baskerville.
   */
  fonts: string[]
  /** What differs from the common look. "&" stands for the document. */
  changes: string
}

/**
 * The quotes matter twice. CSS does not accept an unquoted name with a part that starts with a
 * digit, such as Source Serif 4 or Baloo 2. And renderBrandedTemplate finds typefaces in its
 * markup by their single quotes when it swaps them or adds a family for other scripts, so double
 * quotes would go unnoticed there.
 */
const serif = (name: string) => `'${name}',Georgia,serif`
const longSerif = (name: string) => `'${name}',Georgia,'Times New Roman',serif`
const sans = (name: string) => `'${name}',system-ui,sans-serif`
const longSans = (name: string) => `'${name}',system-ui,-apple-system,sans-serif`

/** Sets name their colours in the order of the table below. */
function look(colors: string, radius: string, heading: string, body: string, fonts: string[], changes: string): Look {
  // The string is split at single blanks and read by position. For modern the first piece,
  // #4f46e5, is primary, the fourth, #0b1220, is ink and the eighth, #e8eaf2, is line. A doubled
  // blank would yield an empty piece and move every later colour one place on. Missing colours
  // become empty strings without an error, and a ninth is ignored.
  const [primary = '', secondary = '', accent = '', ink = '', muted = '', page = '', panel = '', line = ''] =
    colors.split(' ')
  return { primary, secondary, accent, ink, muted, page, panel, line, radius, heading, body, fonts, changes }
}

/**
 * Names the variables instead of the set's own colours, so that a brand's colours reach the
 * gradient too. The text is made at load time, long before the variables have values; the browser
 * fills them in on the document.
 */
const gradient = (angle: number) => `linear-gradient(${angle}deg,var(--c-primary),var(--c-secondary))`
/**
 * Takes away the line and gap that the common look puts under section titles. It has the same
 * specificity as the common rule and wins only because changes come later in the sheet.
 */
const plainTitles = '& .section-title{padding:0;border:0}'
/**
 * A fixed colour in place of the primary one, so the stamp stays green under any brand. Its white
 * text comes from the common rule.
 */
const greenStamp = '& .stamp{background:#16a34a}'
/**
 * Both selectors need their own "&", because it is replaced as plain text: without the second, end
 * slides outside the document would match as well. The background shorthand also clears the common
 * gradient, which a mere background-color would leave painted on top.
 */
const plainSlides = '& .slide-cover,& .slide-end{background:var(--c-primary)}'

/**
 * A rule in changes beats a common one only if its selector is at least as specific: .hero in
 * bigtype does not alter .hero.compact. Typefaces written out in a font shorthand, such as 'Anton'
 * for the bigtype title, do not follow a brand's heading font. Fresh and circus separate their
 * table borders because rounded cell corners have no effect in collapsed tables.
 */
export const setLooks: Record<SetId, Look> = {
  executive: look(
    '#16243a #2d5a87 #b6892a #1b2a40 #6b7689 #fbfaf7 #f7f4ec #e7e1d3',
    '3px',
    serif('Playfair Display'),
    longSerif('Source Serif 4'),
    ['Playfair Display', 'Source Serif 4'],
    '& .brand-name{letter-spacing:.02em}',
  ),
  modern: look(
    '#4f46e5 #7c3aed #6366f1 #0b1220 #6b7280 #ffffff #f5f6fb #e8eaf2',
    '12px',
    sans('Sora'),
    longSans('Plus Jakarta Sans'),
    ['Sora', 'Plus Jakarta Sans'],
    `& .head{border:0}
& .brand-name,& .doc-title,& .section-title,& .slide-title{font-weight:800}
& .doc-title{font-size:34px;letter-spacing:-.025em}
& .section-title{padding:0;border:0;letter-spacing:-.01em}
& .items th{padding:11px 14px;background:var(--brand-surface,#f5f6fb);border-bottom:1px solid var(--line)}
& .items tbody tr:nth-child(even) td{background:#fafbff}
& .totals{padding:16px 20px;border-radius:12px;background:var(--panel)}
& .amount-due{background:${gradient(135)};color:#fff}
${greenStamp}`,
  ),
  creative: look(
    '#e11d48 #fb923c #f97316 #1a1326 #7c6f86 #fffdfb #fff4ef #f1e6df',
    '10px',
    serif('Fraunces'),
    sans('DM Sans'),
    ['Fraunces', 'DM Sans'],
    `& .head{padding-bottom:20px;border:0}
& .doc-id .kicker,& .hero .kicker{display:inline-block;padding:5px 12px;border-radius:999px;background:var(--c-primary);color:#fff;letter-spacing:.1em}
& .doc-title{font-size:44px;font-style:italic;letter-spacing:-.02em;font-optical-sizing:auto}
${plainTitles}
& .items th{padding:12px 14px;border:0;background:var(--c-primary);color:#fff}
& .amount-due{background:${gradient(120)};color:#fff}
${greenStamp}`,
  ),
  classic: look(
    '#1f3a5f #54607a #1f3a5f #2a2a2a #6b7280 #ffffff #f6f6f4 #dcdcd6',
    '0px',
    serif('Libre Baskerville'),
    longSerif('Libre Baskerville'),
    ['Libre Baskerville'],
    `& .head{padding-bottom:20px;border-bottom:3px double var(--c-primary)}
& .head.center .brand-name{text-transform:uppercase;letter-spacing:.08em}
& .doc-title{font-size:30px;letter-spacing:0}
& .section-title{padding-bottom:6px;border-bottom:1px solid var(--line);font-size:14px;text-transform:uppercase;letter-spacing:.06em}
& .items th{padding:11px 14px;border-top:2px solid var(--c-primary);border-bottom:1px solid var(--c-primary)}
& .amount-due{background:var(--panel);color:var(--c-primary)}
${plainSlides}`,
  ),
  fresh: look(
    '#0d9488 #14b8a6 #10b981 #134e4a #5b8a85 #f7fdfb #effbf7 #d7efe8',
    '18px',
    sans('Baloo 2'),
    longSans('Nunito'),
    ['Baloo 2', 'Nunito'],
    `& .head{padding-bottom:20px;border:0}
& .doc-title{font-size:34px}
${plainTitles}
& .items{border-collapse:separate;border-spacing:0;border-radius:18px}
& .items th{padding:12px 16px;border:0;background:var(--brand-surface,#effbf7)}
& .items th:first-child{border-start-start-radius:14px;border-end-start-radius:14px}
& .items th:last-child{border-start-end-radius:14px;border-end-end-radius:14px}
& .party{padding:18px 20px;border-radius:18px;background:var(--panel)}
& .totals{padding:18px 22px;border-radius:18px;background:var(--panel)}
& .amount-due{background:${gradient(120)};color:#fff}
${greenStamp}`,
  ),
  slate: look(
    '#38bdf8 #818cf8 #38bdf8 #e6edf6 #8b98ad #0c1118 #141b27 #222c3c',
    '14px',
    sans('Sora'),
    longSans('Manrope'),
    ['Sora', 'Manrope'],
    `& .head{border-bottom:1px solid var(--line)}
& .brand-name{color:var(--ink)}
& .doc-title{font-size:34px;letter-spacing:-.02em}
${plainTitles}
& .items th{padding:11px 14px;border-bottom:1px solid var(--line);background:#141b27;color:#8b98ad}
& .totals{padding:16px 20px;border:1px solid var(--line);border-radius:14px;background:#141b27}
& .total-row.grand span:last-child,& .receipt-no{color:var(--c-accent)}
& .sign-line{border-color:var(--muted)}
& .amount-due{background:${gradient(120)};color:#fff}
${greenStamp}
& .slide-cover,& .slide-end{background:linear-gradient(135deg,#141b27,#0c1118)}`,
  ),
  bigtype: look(
    '#000000 #333333 #000000 #0d0d0d #777777 #ffffff #f9f9f9 #e8e8e8',
    '0px',
    sans('Anton'),
    longSans('DM Sans'),
    ['Anton', 'DM Sans'],
    `&{border-top-width:6px}
& .head{padding-bottom:0;border:0}
& .hero{margin:48px 0 40px;padding-top:48px;border-top:1px solid var(--line)}
& .hero.compact{margin:24px 0}
& .doc-title{color:var(--c-primary);font:400 68px/1 'Anton',system-ui,sans-serif;text-transform:uppercase;letter-spacing:-.02em}
& .brand-name{font:700 13px/1.6 'DM Sans',system-ui,sans-serif;text-transform:uppercase;letter-spacing:.15em}
& .kicker{font-family:'DM Sans',system-ui,sans-serif;font-size:11px;letter-spacing:.25em}
& .section-title{padding-bottom:8px;border-bottom:1px solid var(--line);color:var(--ink);font:700 11px/1.6 'DM Sans',system-ui,sans-serif;text-transform:uppercase;letter-spacing:.2em}
& .items th{background:var(--brand-surface,#f9f9f9)}
& .party{padding-top:16px;border-top:2px solid var(--line)}
& .totals{padding:16px 20px;border:2px solid var(--c-primary)}
& .amount-due{background:var(--c-primary);color:#fff}
& .sign-line{border-bottom:2px solid var(--c-primary)}
${plainSlides}
& .slide-cover{padding:80px 48px;text-align:left}
& .slide-title{font:400 80px/1 'Anton',system-ui,sans-serif;text-transform:uppercase;letter-spacing:-.02em}`,
  ),
  circus: look(
    '#f59e0b #ef4444 #8b5cf6 #1a0a00 #78716c #fffbf5 #fff8e1 #fde68a',
    '24px',
    sans('Righteous'),
    longSans('Nunito'),
    ['Righteous', 'Nunito'],
    `&{border-top-width:8px}
& .head{padding-bottom:24px;border:0}
& .brand-name{font:400 20px/1.6 'Righteous',system-ui,sans-serif}
& .kicker{color:var(--c-accent);letter-spacing:.1em}
& .doc-title{font-size:40px;font-weight:400}
& .section-title{width:fit-content;padding:4px 16px;border:0;border-radius:999px;background:var(--c-primary);color:#fff;font-size:13px;font-weight:400;letter-spacing:.05em}
& .items{border-collapse:separate;border-spacing:0;border-radius:20px}
& .items th{padding:13px 16px;border:0;background:var(--c-primary);color:#fff}
& .items th:first-child{border-start-start-radius:16px;border-end-start-radius:16px}
& .items th:last-child{border-start-end-radius:16px;border-end-end-radius:16px}
& .party{padding:20px;border-radius:24px;background:var(--panel)}
& .totals{padding:18px 22px;border:3px solid var(--c-primary);border-radius:24px;background:var(--panel)}
& .total-row.grand{font-size:18px}
& .amount-due{background:${gradient(120)};color:#fff;box-shadow:0 8px 24px rgba(0,0,0,.2)}
& .stamp{background:var(--c-accent)}
& .sign-line{border-bottom:3px solid var(--c-primary)}
& .slide-title{font-size:48px;font-weight:400}`,
  ),
  editorial: look(
    '#1a2744 #c8102e #c8102e #1a1a1a #666666 #fefefe #f4f4f2 #d4d4d0',
    '0px',
    serif('Spectral'),
    longSans('Work Sans'),
    ['Spectral', 'Work Sans'],
    `& .head{padding-bottom:20px;border-bottom:3px solid var(--c-primary)}
& .doc-id{padding-inline-start:20px;border-inline-start:2px solid var(--line)}
& .brand-name{font:700 14px/1.6 'Work Sans',system-ui,sans-serif;text-transform:uppercase;letter-spacing:.08em}
& .kicker{color:var(--c-accent);font-family:'Work Sans',system-ui,sans-serif;letter-spacing:.25em}
& .doc-title{font-size:38px;font-style:italic;letter-spacing:-.02em}
& .section-title{padding:0 0 0 10px;border:0;border-inline-start:3px solid var(--c-accent);color:var(--c-accent);font:700 11px/1.6 'Work Sans',system-ui,sans-serif;text-transform:uppercase;letter-spacing:.2em}
& .items th{border-top:2px solid var(--c-primary);border-bottom:1px solid var(--line)}
& .totals{padding-top:12px;border-top:2px solid var(--c-primary)}
& .amount-due{border:2px solid var(--c-primary);background:var(--c-primary);color:#fefefe}
& .stamp{background:var(--c-accent)}
& .sign-line{border-color:var(--c-primary)}
${plainSlides}
& .slide-cover{padding:60px 48px;text-align:left}
& .slide-title{font-size:52px;font-style:italic;letter-spacing:-.02em}`,
  ),
}

/** How every style looks where it says nothing else. */
const common = `&{max-width:840px;margin:0 auto;padding:52px 56px;border-top:4px solid var(--c-primary);color:var(--ink);font:400 14px/1.6 var(--f-body);font-variant-numeric:lining-nums;overflow-wrap:break-word;text-align:start;print-color-adjust:exact;-webkit-print-color-adjust:exact}
&,& *,& ::before,& ::after{box-sizing:border-box}
& :is(h1,h2,p,ol,ul){margin:0;padding:0;font:inherit}
& .head{display:flex;justify-content:space-between;align-items:flex-start;gap:24px;padding-bottom:22px;border-bottom:2px solid var(--c-accent)}
& .head.center{flex-direction:column;align-items:center;gap:14px;text-align:center}
& .head.center .logo{margin-inline:auto}
& .brand{min-width:0}
& .logo{display:block;max-width:240px;max-height:54px;margin-bottom:10px;object-fit:contain}
& .brand-name{color:var(--c-primary);font:700 18px/1.6 var(--f-head)}
& .doc-id{flex-shrink:0;text-align:end}
& .kicker{color:var(--muted);font:600 12px/1.6 var(--f-head);text-transform:uppercase;letter-spacing:.18em}
& .kicker.accent{color:var(--c-accent)}
& .doc-no{font-size:20px;font-weight:700}
& .doc-date{color:var(--muted);font-size:12px}
& .hero{margin:36px 0 32px}
& .hero.compact{margin:24px 0}
& .hero.center{text-align:center}
& .doc-title{color:var(--ink);font:700 36px/1.1 var(--f-head);letter-spacing:-.01em}
& .doc-sub{margin-top:10px;color:var(--muted);font-size:15px}
& .parties{display:grid;grid-template-columns:1fr 1fr;gap:28px;margin:28px 0 30px;break-inside:avoid}
& .hero + .parties{margin-top:0}
& .party{min-width:0}
& .parties.boxed .party{padding:18px 20px;border:1px solid var(--line);border-radius:var(--radius);background:var(--panel)}
& .ta-r-block{text-align:end}
& .label{margin-bottom:8px;color:var(--muted);font-size:11px;font-weight:600;text-transform:uppercase;letter-spacing:.12em}
& .value{color:var(--ink);font-size:14px;line-height:1.55}
& .value.strong{font-weight:700}
& .value.muted{color:var(--muted)}
& .meta-row{display:flex;justify-content:space-between;align-items:baseline;gap:16px;padding:3px 0}
& .meta-row .label{margin:0}
& .meta-strip{display:flex;flex-wrap:wrap;gap:16px 40px;margin-bottom:24px;padding:16px 0;border:solid var(--line);border-width:1px 0}
& .meta-strip .label{margin-bottom:2px}
& .meta-strip .value{font-weight:600}
& .meta-strip:empty{display:none}
& .section{margin:28px 0;break-inside:avoid}
& .section:has(.items tr:nth-child(5)){break-inside:auto}
& .section-title{margin-bottom:12px;padding-bottom:7px;border-bottom:1px solid var(--c-accent);color:var(--c-primary);font:700 16px/1.6 var(--f-head);break-after:avoid}
& .prose{font-size:14px;line-height:1.7;white-space:pre-line}
& .terms{color:var(--muted);font-size:12.5px;line-height:1.7;white-space:pre-line}
& .fine{margin-top:8px;color:var(--muted);font-size:11.5px;font-style:italic}
& .items{width:100%;border-collapse:collapse}
& .items th{padding:10px 14px;border-bottom:2px solid var(--c-primary);background:var(--brand-surface,transparent);color:var(--c-primary);font:700 11px/1.6 var(--f-head);text-transform:uppercase;letter-spacing:.08em}
& .items td{padding:13px 14px;border-bottom:1px solid var(--line);font-size:13.5px;vertical-align:top;font-variant-numeric:lining-nums tabular-nums}
& .items tr{break-inside:avoid}
& .items .ta-l{text-align:start}
& .items .ta-c{text-align:center}
& .items .ta-r{text-align:end;white-space:nowrap}
& .item-name{font-weight:600}
& .item-desc{color:var(--muted);font-size:12px}
& .totals{width:320px;max-width:100%;margin:18px 0 0 auto;break-inside:avoid;break-before:avoid}
& .total-row{display:flex;justify-content:space-between;gap:16px;padding:7px 0;color:var(--muted);font-size:13.5px;font-variant-numeric:lining-nums tabular-nums}
& .total-row > span:last-child{color:var(--ink);font-weight:600}
& .total-row.grand{margin-top:6px;padding-top:12px;border-top:2px solid var(--c-accent);color:var(--ink);font:700 17px/1.6 var(--f-head)}
& .total-row.grand > span:last-child{color:var(--c-primary);font-weight:inherit}
& .amount-due{display:flex;justify-content:space-between;align-items:center;gap:16px;margin-top:22px;padding:18px 22px;border-radius:var(--radius);background:var(--c-primary);color:var(--page);break-inside:avoid}
& .amount-due > span:first-child{font-size:12px;font-weight:600;text-transform:uppercase;letter-spacing:.12em;opacity:.85}
& .amount-due .amount-due-value{font:700 24px/1.3 var(--f-head);font-variant-numeric:lining-nums tabular-nums}
& .pay-grid{display:grid;grid-template-columns:1fr 1fr;gap:14px 28px}
& .pay-grid .label{margin-bottom:2px}
& .stamp{padding:6px 16px;border-radius:999px;background:var(--c-primary);color:#fff;font:700 13px/1.6 var(--f-head);text-transform:uppercase;letter-spacing:.2em}
& .receipt-no{margin-top:4px;color:var(--c-primary);font:700 26px/1.3 var(--f-head)}
& .signatures{display:grid;grid-template-columns:1fr 1fr;gap:48px;align-items:end;margin:44px 0 8px;break-inside:avoid}
& .sign-img{display:block;max-width:200px;max-height:46px;margin-bottom:6px}
& .sign-line{height:42px;margin-bottom:8px;border-bottom:1.5px solid var(--ink)}
& .sign-img + .sign-line{height:0}
& .sign-label{font-size:13px;font-weight:700}
& .sign-sub{color:var(--muted);font-size:12px}
& .foot{margin-top:40px;padding-top:18px;border-top:1px solid var(--line);color:var(--muted);font-size:11.5px;text-align:center;break-before:avoid}
& .foot-text{white-space:pre-line}
& .foot-facts>:first-child .dot{display:none}
& .dot{margin:0 7px;opacity:.5}
& .slide{padding:44px 0;border-bottom:1px dashed var(--line);break-inside:avoid;break-after:page}
& .slide:last-child{border:0;break-after:auto}
& .slide-cover,& .slide-end{border:0;border-radius:var(--radius);background:${gradient(135)};color:#fff;text-align:center}
& .slide-cover{padding:64px 40px}
& .slide-end{padding:56px 40px}
& .slide-end .muted{color:rgba(255,255,255,.7)}
& .slide-cover .brand-name{color:#fff}
& .slide-cover .logo{width:auto;max-width:200px;max-height:none;margin:0 auto 18px;padding:10px 14px;border-radius:12px;background:#fff;box-shadow:0 4px 16px rgba(0,0,0,.15)}
& .slide-kicker{margin-bottom:18px;color:var(--c-accent);font:700 13px/1.6 var(--f-head);text-transform:uppercase;letter-spacing:.16em}
& .slide-title{font:700 40px/1.1 var(--f-head)}
& .slide-sub{margin-top:10px;font-size:17px;opacity:.92}
& .slide-date{margin-top:24px;font-size:13px;opacity:.8}
& .slide-body{margin-top:18px;font-size:18px;line-height:1.7;white-space:pre-line}
& .agenda,& .keypoints{margin-top:18px;list-style:none;counter-reset:entry}
& :is(.agenda,.keypoints) li{position:relative;padding:14px 0 14px 34px;border-bottom:1px solid var(--line);font-size:18px}
& :is(.agenda,.keypoints) li::before{position:absolute;top:18px;left:0}
& .agenda li::before{width:22px;border-radius:50%;background:var(--c-primary);color:#fff;content:counter(entry);counter-increment:entry;font-size:11px;font-weight:700;line-height:22px;text-align:center}
& .keypoints li::before{top:24px;width:9px;height:9px;border-radius:50%;background:var(--c-accent);content:''}
& .letter-from{color:var(--muted);font-size:12.5px;line-height:1.6;text-align:end}
& .letter-date{margin:34px 0 24px}
& .letter-to{margin-bottom:26px}
& .letter-salutation{margin-bottom:14px}
& .letter-re{margin-bottom:18px;color:var(--c-primary);font-weight:700}
& .letter-body{margin-bottom:36px;line-height:1.85;white-space:pre-line}
& .letter-sign-space{height:42px}
& .letter-signoff > * + *{margin-top:2px}`

/**
 * The orientation is read from an element around the document, not from its root. That selector is
 * more specific than the root class alone, so the print block has to repeat it; otherwise
 * landscape papers would keep their 1120px when printed. Slides fill 96vh with their content
 * centred, and the common look's page break after each slide puts the next one on a new page.
 */
const inPrint = `[data-orientation="landscape"] &{max-width:1120px}
@media print{
&,[data-orientation="landscape"] &{max-width:none;padding:0}
& > .head{margin-top:22px}
& .slide{display:flex;flex-direction:column;justify-content:center;min-height:96vh;border:0}
& .slide-cover,& .slide-end{border-radius:0}
}`

/** The style sheet of a set, the same for all its documents. The brand shines through where the document names one. */
export function stylesheetOf(id: SetId): string {
  // An id outside SetId finds no entry, and taking undefined apart throws. Ids that come from
  // stored data or a request must be checked before they get here.
  const { primary, secondary, accent, ink, muted, page, panel, line, radius, heading, body, fonts, changes } =
    setLooks[id]
  // On a dark page the tints of a brand would be glaring.
  const tint = (name: string, own: string) => (id === 'slate' ? own : `var(--brand-${name},${own})`)
  // The variables are resolved on the document's root, so --brand-primary and the others must be
  // set on that element or around it; set further inside, they change nothing here. For modern the
  // panel becomes var(--brand-panel,#f5f6fb), for slate plain #141b27.
  const tokens = `&{--c-primary:var(--brand-primary,${primary});--c-secondary:var(--brand-secondary,${secondary});--c-accent:var(--brand-accent,${accent});--ink:${ink};--muted:${muted};--page:${page};--panel:${tint('panel', panel)};--line:${tint('line', line)};--radius:${radius};--f-head:var(--brand-font-heading,${heading});--f-body:var(--brand-font-body,${body});background:${page}}`
  // Every ampersand is replaced, wherever it stands: "& .head" becomes ".zorvex-doc--modern
  // .head". Rules therefore cannot hold a literal one, for instance in a content string. Since
  // each selector begins with or contains the class of its set, sheets of several sets can share a
  // page.
  const rules = [tokens, common, changes, inPrint].join('\n').replaceAll('&', `.zorvex-doc--${id}`)
  return `<style>\n${fontImport(fonts)}\n${rules}\n</style>`
}
