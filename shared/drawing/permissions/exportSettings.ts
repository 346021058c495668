import type { DesignRules } from './designPermissions'
import { textsIn } from '~/packages/core/templates/rules/replacementSource'

/** What a template says of files of its designs: each setting is only a beginning, or all that people get. */
export type ExportSettings = {
  allowedFormats?: string[]
  scale?: number
  isClear?: boolean
  enforced?: Partial<Record<ExportSetting, boolean>>
  [setting: string]: unknown
}

export type ExportSetting = 'allowedFormats' | 'scale' | 'isClear'

/** Formats were all that people got before there was a choice. */
export const isEnforced = ({ enforced = {} }: ExportSettings, setting: ExportSetting): boolean =>
  enforced[setting] ?? setting === 'allowedFormats'

const given = ({ scale, isClear }: ExportSettings) => ({
  ...(typeof scale === 'number' && { scale }),
  ...(typeof isClear === 'boolean' && { isClear }),
})

export type ExportRules = {
  /** Nothing else is offered. */
  formats?: string[]
  /** Offered first. */
  suggested: string[]
  /** With what a file begins, and what stays so. */
  first: { scale?: number; isClear?: boolean }
  fixed: { scale?: number; isClear?: boolean }
}

export function readExportSettings({ template_export_settings: settings = {} }: DesignRules): ExportRules {
  const formats = textsIn(settings.allowedFormats)
  const first = given(settings)
  const fixed = Object.fromEntries(
    Object.entries(first).filter(([setting]) => isEnforced(settings, setting as ExportSetting)),
  )
  return {
    formats: formats.length > 0 && isEnforced(settings, 'allowedFormats') ? formats : undefined,
    suggested: formats,
    first,
    fixed,
  }
}
