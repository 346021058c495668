import type { CSSProperties } from 'react'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { translations } from '~/packages/core/translations'
import { choicesOf, type ContactFormField, type FormContent, type FormSettings } from './contactForm'
import { autoCompleteOf, inputTypes } from './fieldHints'
import { buildContainerStyle, buildFieldCssVariables, buildWrapperStyle } from './formStyles'
import { normalizeFileConfig, writeUploadLimits } from './uploadPolicy'

export type SentFile = { storage_key: string; filename: string }

/** What a visitor has sent before something was wrong with it. */
export type TypedForm = {
  values: Record<string, string | boolean>
  files: Record<string, SentFile[]>
  problems: Record<string, string>
  /** Why it was not taken at all. */
  failure?: string
}

type Place = {
  /** Names the place on its page. */
  id: string
  /** Where it is sent to. Without one it is only looked at. */
  action?: string
  /** Sent along unseen. */
  carried?: Record<string, string>
  typed?: TypedForm
}

/** Answers stand apart from all else that a form carries. */
export const answerName = (key: string): string => `answer-${key}`
/** Files that came along before something else was wrong. */
export const keptName = (key: string): string => `kept-${key}`
/** People don't see this field. Programs fill it in. */
export const trapName = 'website'

/** What a site says itself holds over these: they only give shape where it says nothing. */
const shape = `:where(.site-form) :where(form){margin:0}
:where(.site-form-fields){display:grid;grid-template-columns:repeat(2,minmax(0,1fr));gap:16px}
:where(.site-form-fields>*){grid-column:span 2;min-width:0;margin:0;padding:0;border:0}
:where(.site-form-label){display:block;margin:0 0 6px 0;padding:0;font-weight:500}
:where(.site-form) :where(.site-field){display:block;box-sizing:border-box;width:100%;min-height:44px;padding:10px 14px;border:1px solid rgba(29,36,51,0.4);border-radius:6px;font:inherit;color:#1d2433;background-color:#ffffff}
.site-form .site-field{margin:0}
:where(.site-form-choice){display:flex;align-items:flex-start;gap:10px;min-height:32px;padding:4px 0}
:where(.site-form-choice) :where(input){width:20px;height:20px;margin:2px 0;flex:none}
:where(.site-form-help,.site-form-problem){margin:6px 0 0 0;font-size:14px;line-height:1.4}
:where(.site-form-problem){color:#b3261e}
:where(.site-form) :where(.site-button){display:inline-block;min-height:44px;padding:12px 22px;border:0;border-radius:6px;font:inherit;font-weight:600;color:#ffffff;background-color:#1d2433;cursor:pointer}
.site-form .site-button{margin-top:24px}
.site-form-trap{position:absolute;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)}
@media(min-width:480px){.site-form-fields>.is-half{grid-column:span 1}}`

const own: [variable: string, selector: string, property: string][] = [
  ['--af-field-bg', '.site-field', 'background-color'],
  ['--af-field-text', '.site-field', 'color'],
  ['--af-field-border', '.site-field', 'border-color'],
  ['--af-field-border-width', '.site-field', 'border-width'],
  ['--af-field-border-style', '.site-field', 'border-style'],
  ['--af-field-border-radius', '.site-field', 'border-radius'],
  ['--af-placeholder-color', '.site-field::placeholder', 'color'],
  ['--af-focus-ring', '.site-field:focus-visible', 'outline-color'],
  ['--af-label-color', '.site-form-label', 'color'],
  ['--af-label-size', '.site-form-label', 'font-size'],
  ['--af-label-weight', '.site-form-label', 'font-weight'],
  ['--af-label-spacing', '.site-form-label', 'margin-bottom'],
  ['--af-helper-color', '.site-form-help', 'color'],
  ['--af-error-color', '.site-form-problem', 'color'],
  ['--af-required-color', '.site-form-required', 'color'],
  ['--af-link-color', 'a', 'color'],
  ['--af-button-text', '.site-button', 'color'],
  ['--af-button-hover', '.site-button:hover', 'background-color'],
  ['--af-button-radius', '.site-button', 'border-radius'],
  ['--af-button-size', '.site-button', 'font-size'],
  ['--af-button-weight', '.site-button', 'font-weight'],
  ['--af-section-spacing', '.site-button', 'margin-top'],
]

const styleOf = (style: CSSProperties): string =>
  escapeMarkup(
    Object.entries(style)
      .flatMap(([name, value]) =>
        value === undefined ? [] : [`${name.replaceAll(/[A-Z]/g, (sign) => `-${sign.toLowerCase()}`)}:${value}`],
      )
      .join(';'),
  )

/** The looks that the form was given; all else is that of the site. */
function looksOf(id: string, { styling }: FormContent): string {
  const values = buildFieldCssVariables(styling)
  const rules = own.flatMap(([variable, selector, property]) =>
    values[variable] ? [`#${id} ${selector}{${property}:${values[variable]}}`] : [],
  )
  const size = styling.inputFontSize ? [`#${id} .site-field{font-size:${values['--af-input-size']}}`] : []
  const gap = styling.fieldGap ? [`#${id} .site-form-fields{gap:${values['--af-field-gap']}}`] : []
  return [...rules, ...size, ...gap].join('\n')
}

type Shown = { field: ContactFormField; settings: FormSettings; id: string; typed?: TypedForm }

const attribute = (name: string, value: string | number | undefined) =>
  value === undefined || value === '' ? '' : ` ${name}="${escapeMarkup(String(value))}"`

const star = ({ field, settings }: Shown) =>
  field.required && settings.requiredIndicator
    ? ` <span class="site-form-required" aria-hidden="true">${escapeMarkup(settings.requiredIndicator)}</span>`
    : ''

function notesOf({ field, id, typed }: Shown): { told: string; notes: string } {
  const problem = typed?.problems[field.key]
  const words = field.help || (field.type === 'file' ? writeUploadLimits(normalizeFileConfig(field.fileConfig)) : '')
  const help = words && `<p class="site-form-help" id="${id}-help">${escapeMarkup(words)}</p>`
  const wrong = problem
    ? `<p class="site-form-problem" role="alert" id="${id}-problem">${escapeMarkup(problem)}</p>`
    : ''
  const names = [help && `${id}-help`, wrong && `${id}-problem`].filter(Boolean).join(' ')
  // The first field with something wrong is where people go on.
  const isFirst = problem && Object.keys(typed?.problems ?? {})[0] === field.key
  return {
    told: `${attribute('aria-describedby', names)}${problem ? ' aria-invalid="true"' : ''}${isFirst ? ' autofocus' : ''}`,
    notes: help + wrong,
  }
}

function control(shown: Shown, told: string): string {
  const { field, settings, id, typed } = shown
  const { key, type, options, required, validation } = field
  const value = String(typed?.values[key] ?? field.defaultValue)
  const hint = field.placeholder || (settings.showLabels ? '' : field.label)
  const common = `class="site-field" id="${id}" name="${escapeMarkup(answerName(key))}"${required ? ' required' : ''}${told}`
  if (type === 'textarea') {
    return `<textarea ${common} rows="5" maxlength="10000"${attribute('placeholder', hint)}>\n${escapeMarkup(value)}</textarea>`
  }
  if (type === 'select') {
    const first = escapeMarkup(field.placeholder || translations.t('forms:choose', 'Choose'))
    const others = options.map(
      (one) => `<option${one === value ? ' selected' : ''} value="${escapeMarkup(one)}">${escapeMarkup(one)}</option>`,
    )
    return `<select ${common}><option value="">${first}</option>${others.join('')}</select>`
  }
  const limits = type === 'date' ? '' : attribute('min', validation.min) + attribute('max', validation.max)
  return `<input ${common} type="${inputTypes[type] ?? 'text'}"${type === 'number' ? ' inputmode="decimal"' : ''}${limits}${attribute('value', value)}${attribute('placeholder', hint)}${attribute('autocomplete', autoCompleteOf(field))}>`
}

function files({ field, id, typed }: Shown, told: string): string {
  const policy = normalizeFileConfig(field.fileConfig)
  const kept = typed?.files[field.key] ?? []
  const list = kept.map(
    ({ storage_key: name, filename }) =>
      `<label class="site-form-choice"><input type="checkbox" checked name="${escapeMarkup(keptName(field.key))}" value="${escapeMarkup(name)}">${escapeMarkup(filename)}</label>`,
  )
  const accept = policy.allowedExtensions.map((extension) => `.${extension}`).join(',')
  const isNeeded = field.required && kept.length === 0
  return `${list.join('')}<input class="site-field" type="file" id="${id}" name="${escapeMarkup(answerName(field.key))}" accept="${accept}"${policy.multiple ? ' multiple' : ''}${isNeeded ? ' required' : ''}${told}>`
}

function drawField(shown: Shown): string {
  const { field, settings, id, typed } = shown
  const { told, notes } = notesOf(shown)
  const label = escapeMarkup(field.label) + star(shown)
  const size = field.width === 'half' ? ' class="is-half"' : ''
  const name = escapeMarkup(answerName(field.key))
  const value = typed?.values[field.key]
  if (field.type === 'checkbox') {
    const isOn = value === true ? ' checked' : ''
    return `<div${size}><label class="site-form-choice"><input type="checkbox" id="${id}" name="${name}" value="true"${isOn}${field.required ? ' required' : ''}${told}><span>${label}</span></label>${notes}</div>`
  }
  const look = settings.showLabels ? 'site-form-label' : 'site-form-trap'
  if (field.type === 'multiselect') {
    const chosen = choicesOf(value ?? field.defaultValue)
    const choices = field.options.map(
      (one) =>
        `<label class="site-form-choice"><input type="checkbox" name="${name}" value="${escapeMarkup(one)}"${chosen.includes(one) ? ' checked' : ''}>${escapeMarkup(one)}</label>`,
    )
    return `<fieldset${size}${told}><legend class="${look}">${label}</legend>${choices.join('')}${notes}</fieldset>`
  }
  const entry = field.type === 'file' ? files(shown, told) : control(shown, told)
  return `<div${size}><label class="${look}" for="${id}">${label}</label>${entry}${notes}</div>`
}

/** What a form lies on, on a page of a site. */
function sheet(form: FormContent, id: string, content: string): string {
  const looks = `<style>${shape}\n${looksOf(id, form)}</style>`
  return `<div class="site-form" id="${id}" style="${styleOf(buildWrapperStyle(form.styling))}">${looks}<div style="${styleOf(buildContainerStyle(form.styling))}">${content}</div></div>`
}

/** A form as plain markup, in the look of the site around it where it has none of its own. */
export function formMarkup(form: FormContent, { id, action, carried = {}, typed }: Place): string {
  const { t } = translations
  const { settings, description } = form
  const hidden = Object.entries(carried).map(
    ([name, value]) => `<input type="hidden" name="${escapeMarkup(name)}" value="${escapeMarkup(value)}">`,
  )
  const fields = form.fields
    .filter(({ type }) => type !== 'hidden')
    .map((field, at) => drawField({ field, settings, typed, id: `${id}-${at}` }))
  const intro = description && `<p style="white-space:pre-line">${escapeMarkup(description)}</p>`
  const failure = typed?.failure ? `<p class="site-form-problem" role="alert">${escapeMarkup(typed.failure)}</p>` : ''
  const trap = `<div class="site-form-trap" aria-hidden="true"><input name="${trapName}" tabindex="-1" autocomplete="off"></div>`
  const button = `<button class="site-button" type="submit">${escapeMarkup(settings.submitLabel || t('forms:send', 'Send'))}</button>`
  const content = `${intro}${hidden.join('')}${trap}<div class="site-form-fields">${fields.join('')}</div>${failure}${button}`
  const name = attribute('aria-label', form.name)
  return sheet(
    form,
    id,
    action === undefined
      ? `<div${name}>${content}</div>`
      : `<form action="${escapeMarkup(action)}" method="post" enctype="multipart/form-data" novalidate${name}>${content}</form>`,
  )
}

/** What stands there once a form was sent, with the address to which it leads. */
export function formThanks(form: FormContent, id: string, next?: string): string {
  const { t } = translations
  const words =
    form.success_message || t('forms:thanks', 'Thank you. We have received your answers and will be in touch.')
  const link = next
    ? `<p><a class="site-button" href="${escapeMarkup(next)}">${escapeMarkup(t('forms:goOn', 'Continue'))}</a></p>`
    : ''
  return sheet(form, id, `<p role="status" style="white-space:pre-line">${escapeMarkup(words)}</p>${link}`)
}
