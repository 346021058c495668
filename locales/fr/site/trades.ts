export default {
  data: {
    industries: {
      shops: {
        name: 'Boutiques',
        description: 'Vendez au comptoir et en ligne, depuis un même rayon.',
        challenges: {
          0: 'La boutique en ligne vend ce qui n’est plus là',
          1: 'Les prix diffèrent entre comptoir et site',
          2: 'Les soirées passent dans les comptes',
        },
        solutions: {
          0: 'Un stock pour tous les canaux',
          1: 'Un catalogue avec ses prix',
          2: 'Une caisse clôturée écrit ses écritures',
        },
      },
      restaurants: {
        name: 'Restaurants et cafés',
        description: 'Tables, cuisine et téléphones des clients suivent une même carte.',
        challenges: {
          0: 'Des commandes se perdent en route vers la cuisine',
          1: 'Les réservations sont dans un cahier',
          2: 'Les services s’arrangent par message',
        },
        solutions: {
          0: 'Les commandes arrivent aussitôt en cuisine',
          1: 'Les clients réservent en ligne, l’équipe voit les tables',
          2: 'Les gens échangent leurs services eux-mêmes',
        },
      },
      makers: {
        name: 'Ateliers et fabricants',
        description: 'Sachez ce qu’il faut pour une commande, ce qu’elle coûte, et quand elle part.',
        challenges: {
          0: 'Personne ne sait ce qu’il y a en rayon',
          1: 'Les devis s’écrivent de mémoire',
          2: 'Les clients demandent où en est leur commande',
        },
        solutions: {
          0: 'Le stock suit commandes et production',
          1: 'Les devis prennent les prix du catalogue',
          2: 'Chaque commande montre où elle en est',
        },
      },
      agencies: {
        name: 'Agences et studios',
        description: 'De la première idée à la dernière facture, avec le client à vos côtés.',
        challenges: {
          0: 'Les retours arrivent par e-mail, chat et téléphone',
          1: 'Les heures se notent en fin de mois',
          2: 'Les fichiers ont cinq dernières versions',
        },
        solutions: {
          0: 'Les clients commentent à l’endroit voulu',
          1: 'Le chronomètre tourne sur la tâche',
          2: 'Un fichier avec son historique',
        },
      },
      'trades-and-construction': {
        name: 'Artisanat et bâtiment',
        description: 'Le bureau et le chantier savent la même chose.',
        challenges: {
          0: 'Le papier revient du chantier des jours plus tard',
          1: 'Des formations expirent sans qu’on le voie',
          2: 'Le travail en plus n’est jamais facturé',
        },
        solutions: {
          0: 'Les inspections marchent sans réseau',
          1: 'Les certificats disent quand ils expirent',
          2: 'Heures et matériel arrivent sur la facture',
        },
      },
      advisers: {
        name: 'Conseils et cabinets',
        description: 'Rendez-vous, documents et factures autour de chaque client.',
        challenges: {
          0: 'Un rendez-vous demande trois messages',
          1: 'Des accords attendent une signature',
          2: 'Des fichiers confidentiels voyagent par e-mail',
        },
        solutions: {
          0: 'Les clients réservent eux-mêmes un créneau',
          1: 'Ils signent sur leur téléphone',
          2: 'Les liens peuvent avoir un mot de passe et une fin',
        },
      },
    },
    useCases: {
      'from-offer-to-payment': {
        name: 'Du devis au paiement',
        description: 'Une commande garde son client, ses prix et ses fichiers sur tout le chemin.',
        longDescription:
          'Envoyez un devis, faites-le signer, livrez, et envoyez la facture. Ce que reçoit la banque la retrouve.',
        benefits: {
          0: 'Rien n’est saisi deux fois',
          1: 'Tous voient où en est une commande',
          2: 'Les paiements en retard sont en tête de liste',
        },
        idealFor: {
          0: 'Les entreprises qui vendent à des entreprises',
          1: 'Les ateliers qui travaillent sur commande',
        },
      },
      'hire-and-pay': {
        name: 'Embaucher et payer',
        description: 'De l’offre d’emploi à la première fiche de paie.',
        longDescription:
          'Publiez un poste, choisissez, envoyez l’offre. Une offre signée devient un dossier, et le dossier est payé.',
        benefits: {
          0: 'Les candidats ont de vos nouvelles à temps',
          1: 'Les nouveaux trouvent ce qu’il leur faut',
          2: 'La paie suit heures et congés',
        },
        idealFor: { '0': 'Les entreprises qui grandissent', '1': 'Les boutiques aux horaires changeants' },
      },
      'launch-a-product': {
        name: 'Lancer un produit',
        description: 'Images, pages, e-mails et stock prêts le même jour.',
        longDescription: 'Créez les images, mettez le produit au catalogue, et écrivez aux clients à qui il s’adresse.',
        benefits: {
          0: 'Un plan pour tous',
          1: 'Les mêmes images partout',
          2: 'Voir ce qu’a rapporté le lancement',
        },
      },
      'answer-customers': {
        name: 'Répondre ensemble aux clients',
        description: 'E-mails, chats et appels au même endroit, et une seule réponse.',
        benefits: {
          0: 'Aucune question n’a deux réponses',
          1: 'Tous voient ce que le client a acheté',
          2: 'Les bonnes réponses restent',
        },
        idealFor: { '0': 'Les équipes sans service client' },
      },
      'close-the-month': {
        name: 'Clôturer le mois',
        description: 'Factures, achats, paie et caisses sont dans les comptes avant que vous commenciez.',
        benefits: {
          0: 'Moins d’écritures à la main',
          1: 'Les reçus sont avec leur écriture',
          2: 'Les chiffres de TVA pour toute période',
        },
      },
    },
    pdfTools: {
      'edit-pdf': {
        name: 'Modifier un PDF',
        verb: 'Modifier',
        description: 'Changez textes et images d’un PDF, comme si vous l’aviez écrit.',
        seoTitle: 'Modifier un PDF dans le navigateur',
        seoDescription: 'Ouvrez un PDF avec ses textes et ses images, modifiez-les, et enregistrez-le à nouveau.',
        howItWorks: {
          0: 'Ouvrez le PDF sous « Créer »',
          1: 'Cliquez sur un texte ou une image, et changez-le',
          2: 'Téléchargez-le en PDF',
        },
        useCases: {
          0: 'Une date qui a changé',
          1: 'Une liste de prix de l’an dernier',
          2: 'Une brochure sans son original',
        },
      },
      'restyle-pdf': {
        name: 'Rhabiller un PDF',
        verb: 'Rhabiller',
        description: 'Donnez à un ancien PDF les couleurs, les polices et le logo de votre marque.',
        seoTitle: 'Donner un nouvel aspect à un PDF',
        seoDescription: 'Mettez votre marque sur un ancien PDF, et gardez ce qu’il dit.',
        howItWorks: {
          0: 'Choisissez le PDF',
          1: 'Voyez-le à votre image',
          2: 'Corrigez ce que vous voulez, et téléchargez-le',
        },
        useCases: {
          0: 'Des documents d’avant le nouveau logo',
          1: 'Des papiers d’une société qui a rejoint la vôtre',
        },
      },
      'sign-pdf': {
        name: 'Faire signer un PDF',
        verb: 'Signer',
        description: 'Envoyez un PDF à signer dans le navigateur, dans l’ordre que vous choisissez.',
        seoTitle: 'Faire signer un PDF en ligne',
        seoDescription: 'On signe sur tout téléphone, sans compte, et chacun reçoit un exemplaire scellé.',
        howItWorks: {
          0: 'Choisissez le PDF, et placez les champs de signature',
          1: 'Envoyez-le',
          2: 'Chacun reçoit l’exemplaire scellé',
        },
        useCases: { '0': 'Accords avec des clients', '1': 'Contrats de travail', '2': 'Autorisations' },
      },
      'letters-as-pdf': {
        name: 'Des lettres en PDF',
        verb: 'Remplir',
        description: 'Écrivez une lettre, et obtenez un PDF pour chaque ligne d’un tableau.',
        seoTitle: 'Créer de nombreuses lettres PDF depuis un tableau',
        seoDescription: 'Une lettre devient un PDF pour chaque personne de votre tableau.',
        howItWorks: {
          0: 'Écrivez la lettre, avec des champs pour ce qui change',
          1: 'Choisissez le tableau',
          2: 'Téléchargez toutes les lettres à la fois',
        },
        useCases: { '0': 'Lettres annuelles aux clients', '1': 'Certificats', '2': 'Invitations avec un nom' },
      },
    },
  },
}
