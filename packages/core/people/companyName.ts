/** Also last names end so where they aren't in capitals: "Maria Sa". */
const short =
  /[ ,](A\/S|AB|AG|AS|ASA|AŞ|BV|KG|KGaA|NV|OY|Oy|Oyj|SA|SAS|SL|SLU|SpA|UG|as|doo|dd|eG|eK|eV|sro|АД|АО|ООД|ООО|ΑΕ|ΕΠΕ|ΙΚΕ)$/
const long =
  /[ ,](ApS|Bhd|Corp|EURL|GbR|GmbH|Inc|LLC|LLP|Lda|Limited|Ltd|Ltda|OHG|PLC|SARL|SRL|mbH|sp z oo|& co( kg)?|SA de CV|Ltd Şti|\(haftungsbeschränkt\)|בע["״]מ)$/i
/** What a house is, where its name has no legal form. Nobody is called so. */
const houseAfter = / (Bakery|Cafe|Café|Clinic|Group|Hostel|Hotell?|Restaurant|Studios?)$/i
const houseBefore =
  /^(Atelier|Bäckerei|Boulangerie|Cafe|Café|Caffè|Clinica|Clínica|Grupo|Gruppo|Hostel|Hotel|Hôtel|Kanzlei|Klinik|Pizzeria|Praxis|Restaurante?|Ristorante|Studio|Team|Trattoria|Кафе|Отель|Ресторан|Студия) /i
const before = /^(PT\.? |CV\.? |ООО |ОАО |ЗАО |АО |Công ty |บริษัท|شركة )/
const eastAsian =
  /^(株式会社|有限会社|合同会社|주식회사|㈱|\(주\))\s?\S+$|(株式会社|有限会社|合同会社|有限公司|주식회사|㈱|\(주\))$/

/** A person with their company: "Ola Nordmann, Firma AS". */
function isAtCompany(name: string): boolean {
  const company = name.split(/[,|–—(]| - /)[1]?.trim() ?? ''
  return company.includes(' ') && !/^(SA de CV|sp z oo|Ltd Şti|GmbH &)/i.test(company) && !/& co( kg)?$/i.test(name)
}

/** Whether a name says that it is a company's: "Nordwand GmbH", "Hotel Rio Calmo". So does `internal.is_company`. */
export function isCompanyName(name: string): boolean {
  const whole = name.trim()
  const bare = whole.replaceAll('.', '')
  const isWestern = (short.test(bare) || long.test(bare) || houseAfter.test(bare)) && !isAtCompany(bare)
  return isWestern || before.test(whole) || houseBefore.test(whole) || eastAsian.test(whole)
}
