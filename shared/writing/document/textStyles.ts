import { scriptFamily } from '~/packages/core/documents/scriptFamily'
import { coverRules } from './coverStyles'
import { listRules, markerOf } from './listFormats'

/** Space between the edge of an item and its text, for the marker; each level stands that much further in. */
export const listGap = 28
export const listStep = 28

/** Space below a paragraph, in pixels: eight points. */
export const belowParagraph = 32 / 3

/**
 * How the text of documents looks, in the editor as in files and on pages for visitors. Space stands within blocks, below
 * their text: so the heights of blocks add up to that of the page.
 */
export const textRules = (scope: string): string => `
${scope} {
  color: #121a2b;
  font: 11pt/1.5 'Golos Text', 'Emoji Fallback', '${scriptFamily}', system-ui, sans-serif;
  font-variant-ligatures: none;
  font-synthesis: weight style;
  overflow-wrap: break-word;
  tab-size: 0.5in;
}
${scope} :is(p, h1, h2, h3, h4, ul, ol, li, blockquote, pre, figure) { margin: 0; padding: 0 }
${scope} :is(p, h1, h2, h3, h4, pre) { unicode-bidi: plaintext }
${scope} p { padding-bottom: ${belowParagraph}px }
${scope} :is(h1, h2, h3, h4) {
  padding: 10pt 0 5pt;
  color: var(--document-accent, inherit);
  font-family: 'Funnel Display', 'Golos Text', 'Emoji Fallback', '${scriptFamily}', system-ui, sans-serif;
  font-weight: 600;
  line-height: 1.25;
}
${scope} h1 { font-size: 20pt }
${scope} h2 { font-size: 15pt }
${scope} h3 { font-size: 12.5pt }
${scope} h4 { font-size: 11pt }
${scope} a { color: #2843dc; text-decoration: underline; text-underline-offset: 2px }
${scope} blockquote { border-inline-start: 3px solid #c5c3bf; padding-inline-start: 14px; color: #535a6a }
${scope} pre {
  border-bottom: 8pt solid transparent;
  border-radius: 6px;
  background: #f1f1ee padding-box;
  padding: 8px 12px;
  font: 9.5pt/1.5 ui-monospace, monospace;
  white-space: pre-wrap;
}
${scope} code { font-family: ui-monospace, monospace; font-size: 0.92em }
${scope} strong { font-weight: 700 }
${scope} mark { color: inherit }
${scope} [data-suggestion-insert] { color: #1c7a4a; text-decoration: underline; text-underline-offset: 2px }
${scope} [data-suggestion-delete] { color: #b3372c; text-decoration: line-through }
${scope} img { display: block; max-width: 100%; border-bottom: 8pt solid transparent }
${scope} { isolation: isolate }
${scope} [data-image-wrapper] { position: relative; display: inline-block; width: 100%; text-align: center; vertical-align: top }
${scope} [data-image-wrapper] img { display: inline-block; height: auto; border: 0; vertical-align: top }
${scope} [data-image-wrapper][data-position='left'] { text-align: left }
${scope} [data-image-wrapper][data-position='right'] { text-align: right }
${scope} [data-image-wrapper][data-wrap='square'] { z-index: 1; float: left; width: auto; max-width: 100%; padding: 4px 12px 8px 0 }
${scope} [data-image-wrapper][data-wrap='square'][data-position='right'] { float: right; padding: 4px 0 8px 12px }
${scope} [data-image-wrapper]:is([data-wrap='behind'], [data-wrap='infront']) { z-index: 10; width: 0; height: 0 }
${scope} [data-image-wrapper][data-wrap='behind'] { z-index: -1 }
${scope} [data-image-wrapper]:is([data-wrap='behind'], [data-wrap='infront']) > * { position: absolute; top: var(--y); left: var(--x); max-width: none }
${scope} sup[data-type='footnote-ref'] { position: static; color: #2843dc; font-size: 0.7em; line-height: 0; vertical-align: super; cursor: pointer }
${scope} [data-type='footnote-content'] { display: flex; gap: 6px; padding-bottom: 3pt; font-size: 9pt; line-height: 1.4 }
${scope} :where([data-type='footnote-content']:first-child, div[data-note-type='footnote'] + div[data-note-type='endnote']) {
  padding-top: 17px;
  background: linear-gradient(#8a909c 0 0) 0 8px / 2in 1px no-repeat;
}
${scope} .footnote-number { flex: none; min-width: 10px; color: #2843dc; cursor: pointer }
${scope} .footnote-text { flex: 1; min-width: 0 }
${scope} .doc-caption { padding-bottom: ${belowParagraph}px; color: #535a6a; font-size: 9.5pt }
${scope} .doc-caption-field { font-weight: 600 }
${scope} [data-hyperlink].doc-cross-ref { color: #2843dc; cursor: pointer }
${scope} .doc-listing-title { padding: 10pt 0 5pt; color: var(--document-accent, inherit); font: 600 15pt/1.25 'Funnel Display', 'Golos Text', '${scriptFamily}', system-ui, sans-serif }
${scope} .doc-listing-entry { display: flex; align-items: baseline; gap: 6px; padding-bottom: 3pt }
${scope} .doc-listing-entry[data-level='2'] .doc-listing-text { padding-inline-start: 18px }
${scope} .doc-listing-entry[data-level='3'] .doc-listing-text { padding-inline-start: 36px }
${scope} .doc-listing-entry[data-level='4'] .doc-listing-text { padding-inline-start: 54px }
${scope} .doc-listing-leader { flex: 1; min-width: 12px; border-bottom: 1px dotted #8a909c }
${scope} [data-leader='none'] .doc-listing-leader { border: 0 }
${scope} [data-align-pages='false'] .doc-listing-leader { flex: none }
${scope} .doc-listing-page { font-variant-numeric: tabular-nums }
${scope} [data-type='bibliography'] .doc-listing-text { padding-inline-start: 0.4in; text-indent: -0.4in }
${scope} .doc-listing-entry:last-child { padding-bottom: ${belowParagraph}px }
${scope} span[data-form-field]:not([data-form-field='checkbox']) {
  display: inline-block;
  min-width: 1.2in;
  min-height: 1.5em;
  border-bottom: 1px solid #8a909c;
  vertical-align: bottom;
}
${scope} .equation-node[data-display='block'] { display: block; padding: 0.5em 0; text-align: center }
${scope} [data-type='text-box'] { position: relative }
${scope} .aw-textbox-body { box-sizing: border-box; max-width: 100%; padding: 6px 8px }
${scope} .aw-textbox-body > :last-child { padding-bottom: 0 }
${scope} [data-type='text-box'][data-wrap='square'] { z-index: 1; float: left; padding: 0 12px 8px 0 }
${scope} [data-type='text-box'][data-wrap='square'][data-position='right'] { float: right; padding: 0 0 8px 12px }
${scope} [data-type='text-box'][data-wrap='inline'] { display: flex; padding-bottom: 8pt }
${scope} [data-type='text-box'][data-wrap='inline'][data-position='center'] { justify-content: center }
${scope} [data-type='text-box'][data-wrap='inline'][data-position='right'] { justify-content: flex-end }
${scope} [data-type='text-box']:is([data-wrap='behind'], [data-wrap='infront']) { z-index: 10; height: 0 }
${scope} [data-type='text-box'][data-wrap='behind'] { z-index: -1 }
${scope} [data-type='text-box']:is([data-wrap='behind'], [data-wrap='infront']) > * { position: absolute; top: var(--y); left: var(--x) }
${scope} [data-type='text-box']:is([data-wrap='behind'], [data-wrap='infront']) .aw-textbox-body { max-width: none }
${coverRules(scope)}
${scope} [data-type='multi-column'] { display: grid; grid-template-columns: repeat(var(--columns, 2), minmax(0, 1fr)); gap: 0 28px }
${scope} table { width: 100%; border-collapse: collapse; margin: 0 0 10pt }
${scope} :is(th, td) { border-bottom: 1px solid #d9d7d2; padding: 4pt 6pt; text-align: start; vertical-align: top }
${scope} :is(th, td) > :last-child { padding-bottom: 0 }
${scope} table[style^='width'] { table-layout: fixed }
${scope} tr[data-row-height] > :is(th, td) { box-sizing: border-box; height: var(--doc-row-h); padding-block: 2px }
${scope} th { font-weight: 600 }
${scope} li {
  list-style: none;
  padding-inline-start: calc(var(--list-indent, calc(var(--level, 0) * ${listStep}px)) + var(--list-gap, ${listGap}px));
}
${scope} li > p { padding-bottom: 3pt }
${scope} li:last-child > p:last-child { padding-bottom: ${belowParagraph}px }
${markerOf(`${scope} li`)} {
  display: inline-block;
  box-sizing: border-box;
  min-width: var(--list-gap, ${listGap}px);
  margin-inline-start: calc(-1 * var(--list-gap, ${listGap}px));
  padding-inline: 4px;
  white-space: pre;
}
${scope} p:empty::after { content: '\\200b' }
${listRules(scope)}
${scope} ul[data-type='taskList'] li { display: flex; gap: 8px; padding-inline-start: 4px }
${scope} ul[data-type='taskList'] li > div { flex: 1; min-width: 0 }
${scope} ul[data-type='taskList'] li > div > p { padding-bottom: 3pt }
${scope} ul[data-type='taskList'] li:last-child > div > p:last-child { padding-bottom: ${belowParagraph}px }
${scope} ul[data-type='taskList'] li::before { display: none }
${scope} ul[data-type='taskList'] li[data-type='taskItem'] > label { display: none }
${scope} ul[data-type='taskList'] li[data-type='taskItem']::before {
  display: block;
  flex: none;
  width: 13px;
  min-width: 0;
  height: 13px;
  margin: 4px 0 0;
  padding: 0;
  border: 1px solid #767676;
  border-radius: 3px;
  font: 700 9px/11px system-ui, sans-serif;
  text-align: center;
  content: '';
}
${scope} ul[data-type='taskList'] li[data-checked='true']::before { border-color: #2843dc; background: #2843dc; color: #ffffff; content: '✓' }
`
