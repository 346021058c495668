/** Where a verb is the same after "You" as after a name. Elsewhere histories call their reader by name, too. */
const languages = new Set(['en', 'da', 'no', 'sv', 'pt-BR', 'ja', 'ko', 'zh', 'vi', 'th', 'id', 'ms'])

/** Whether "You" can stand in a sentence that is written for names: "{{who}} sent the invoice". */
export const youReadsAsName = (language: string): boolean => languages.has(language)
