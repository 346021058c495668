/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: 'Confirmez votre adresse',
  confirmSignUpText: 'Bienvenue chez {{product}}. Confirmez que cette adresse est la vôtre, et votre compte est prêt.',
  confirmAddress: 'Confirmer l’adresse',
  signInLink: 'Votre lien de connexion',
  signInLinkText: 'Ouvrez ce lien pour vous connecter à {{product}}. Il fonctionne une fois, pendant 15 minutes.',
  signIn: 'Se connecter',
  newPassword: 'Choisissez un nouveau mot de passe',
  newPasswordText:
    'Quelqu’un a demandé un nouveau mot de passe pour votre compte {{product}}. Si ce n’était pas vous, vous n’avez rien à faire.',
  choosePassword: 'Choisir un mot de passe',
  hasAccount: 'Vous avez déjà un compte',
  hasAccountText:
    'Quelqu’un a voulu s’inscrire à {{product}} avec cette adresse, qui a déjà un compte. Ce lien vous connecte.',
  noAccount: 'Il n’y a pas de compte à cette adresse',
  noAccountText:
    'Quelqu’un a voulu se connecter à {{product}} avec cette adresse, mais elle n’a pas de compte. Vous pouvez en créer un.',
  createAccount: 'Créer un compte',
}
