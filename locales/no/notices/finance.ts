export default {
  importedBank: 'Banklinjer fra Xero',
  paidTwice: '{{amount}} kom med kort for {{invoice}}, som allerede var avsluttet',
  paidTwiceText: 'Er det for mye, betaler du det tilbake hos Stripe',
  billedOtherwise: 'Det som er fakturert for {{quote}}, er ikke det kunden sist godtok',
  billedOtherwiseText: 'Rett det eller krediter det',
  keptPaper: '{{number}} er som før, selv om kunden godtok en endring',
  keptPaperText: 'Sammenlign de to',
  tillWaits: 'Kassen til {{venue}} venter på en valutakurs',
  tillWaitsText: 'Den er ikke i hovedboken ennå',
  invoiceComing: 'En faktura til {{customer}} kommer {{day}}',
  invoiceNotSent: '{{invoice}} ble ikke sendt',
}
