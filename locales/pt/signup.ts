import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  title: 'Crie sua conta',
  submit: 'Criar conta',
  known: 'Já tem uma conta?',
  name: 'Seu nome',
  nameMissing: 'Seus colegas reconhecem você pelo nome',
  checkEmailVerify: 'Veja seu e-mail para confirmar a conta',
  verificationSent: 'Enviamos um link para {{email}}. Abra-o, e esta página continua sozinha.',
  verificationSentAgain: 'Enviamos outro e-mail. Veja sua caixa de entrada.',
  backToInvitation: 'Voltar ao convite',
  otherAddress: 'Usar outro endereço',
  confirmed: 'Seu endereço está confirmado',
  confirmedElsewhere: 'Ele foi confirmado em outro dispositivo. Entre para continuar aqui.',
})
