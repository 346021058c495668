/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: 'Confirme seu endereço',
  confirmSignUpText: 'Boas-vindas ao {{product}}. Confirme que este endereço é seu, e sua conta estará pronta.',
  confirmAddress: 'Confirmar endereço',
  signInLink: 'Seu link para entrar',
  signInLinkText: 'Abra este link para entrar no {{product}}. Ele funciona uma vez, por 15 minutos.',
  signIn: 'Entrar',
  newPassword: 'Escolha uma nova senha',
  newPasswordText:
    'Alguém pediu uma nova senha para sua conta do {{product}}. Se não foi você, não precisa fazer nada.',
  choosePassword: 'Escolher senha',
  hasAccount: 'Você já tem uma conta',
  hasAccountText:
    'Alguém tentou se cadastrar no {{product}} com este endereço, que já tem uma conta. Este link faz você entrar.',
  noAccount: 'Não há conta com este endereço',
  noAccountText: 'Alguém quis entrar no {{product}} com este endereço, mas ele não tem conta. Você pode criar uma.',
  createAccount: 'Criar uma conta',
}
