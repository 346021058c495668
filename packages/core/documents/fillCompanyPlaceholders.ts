export type CompanyDetails = {
  companyName?: string | null
  address?: string | null
  email?: string | null
  phone?: string | null
  website?: string | null
  taxNumber?: string | null
  registrationNumber?: string | null
}

const today = () => new Intl.DateTimeFormat('en-GB', { dateStyle: 'long' }).format(new Date())

/** Puts the facts of the company into a written document. What is not known stays visible in brackets. */
export function fillCompanyPlaceholders(text: string, company: CompanyDetails, workspaceName?: string | null): string {
  const values: Record<string, string> = {
    'company.name': company.companyName || workspaceName || 'Our Company',
    'company.address': company.address || '[Company Address]',
    'company.email': company.email || '[contact@company.example]',
    'company.phone': company.phone || '[Company Phone]',
    'company.website': company.website || '[www.company.example]',
    'company.taxNumber': company.taxNumber || '[Tax Number]',
    'company.registrationNumber': company.registrationNumber || '[Registration Number]',
    'date.today': today(),
  }
  return text.replace(/\{\{([\w.]+)\}\}/g, (whole, name: string) => values[name] ?? whole)
}
