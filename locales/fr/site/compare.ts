/**
 * Holds French copy comparing kinds of business software with the alternatives people use instead.
 * Under data, categories describes each kind with features and questions, while competitors says
 * whom an alternative fits and sets it against this product, there being the alternative's way and
 * here the product's. Nothing in the object links a competitor to a category. Features, faq and
 * differences are objects keyed from 0, not arrays, so they have no length or map, and a new entry
 * needs the next number: a repeated key is an error in TypeScript. Only crm has a uniqueIntro, so
 * readers must treat it as optional.
 */
export default {
  data: {
    categories: {
      crm: {
        name: 'CRM',
        displayName: 'Logiciel CRM',
        tagline: 'Les clients, avec tout ce qui s’est passé',
        description:
          'Un CRM retient qui sont vos clients, ce dont vous avez parlé, et ce que vous pourriez vendre ensuite.',
        uniqueIntro:
          'L’essentiel de ce qu’un CRM veut savoir est déjà dans vos e-mails, votre calendrier et vos factures. Ici, cela y reste.',
        features: {
          0: 'Les ventes sur un tableau, avec leur valeur',
          1: 'E-mails, appels et réunions dans un seul historique',
          2: 'Devis et factures depuis la vente',
          3: 'Des demandes trouvées dans vos e-mails',
        },
        faq: {
          0: {
            q: 'Puis-je apporter mes clients ?',
            a: 'Oui. Importez un fichier, et voyez ce qui peut entrer avant l’import.',
          },
          1: { q: 'Qui voit les ventes ?', a: 'Tous ceux à qui vous donnez le droit de voir les clients.' },
        },
      },
      erp: {
        name: 'ERP',
        displayName: 'Logiciel ERP',
        tagline: 'Chaque article compté une seule fois',
        description:
          'Un ERP relie commandes, achats, stock et production, pour que tous comptent les mêmes marchandises.',
        features: {
          0: 'Commandes clients et fournisseurs',
          1: 'Stock avec lots et coûts',
          2: 'Recettes pour ce que vous fabriquez',
          3: 'Factures d’après ce qui est expédié',
        },
        faq: {
          0: {
            q: 'Me faut-il tout d’un coup ?',
            a: 'Non. Commencez par les commandes, et activez stock ou production plus tard.',
          },
          1: { q: 'La boutique en ligne utilise-t-elle le même stock ?', a: 'Oui, et la caisse aussi.' },
        },
      },
      helpdesk: {
        name: 'Service client',
        displayName: 'Logiciel de service client',
        tagline: 'Aucune question ne se perd',
        description: 'Un logiciel de service client rassemble ce que demandent les clients, et montre qui répond.',
        features: {
          0: 'E-mails, chats et formulaires en une liste',
          1: 'Ce que le client a acheté, à côté de la question',
          2: 'Un bot qui passe la main',
          3: 'Des réponses gardées comme articles',
        },
        faq: {
          0: {
            q: 'Les clients peuvent-ils toujours écrire un e-mail ?',
            a: 'Oui. Ils ne remarquent rien, et reçoivent leur réponse par e-mail.',
          },
          1: {
            q: 'Le bot invente-t-il des choses ?',
            a: 'Il répond d’après ce que vous avez écrit, et passe la main quand rien n’y figure.',
          },
        },
      },
      pos: {
        name: 'Caisse',
        displayName: 'Logiciel de caisse',
        tagline: 'Comptoir, cuisine et stock d’accord',
        description: 'Une caisse enregistre ce que vous vendez, et le dit à la cuisine, au stock et aux comptes.',
        features: {
          0: 'Vend sans connexion',
          1: 'Tables, cuisine et commandes en ligne',
          2: 'Le stock se compte seul',
          3: 'Les comptes connaissent chaque clôture',
        },
        faq: {
          0: {
            q: 'De quoi ai-je besoin ?',
            a: 'D’une tablette ou d’un ordinateur avec un navigateur. Les cartes passent par votre propre terminal.',
          },
          1: {
            q: 'Et si la connexion est coupée ?',
            a: 'Les ventes en espèces continuent, et arrivent quand elle est revenue.',
          },
        },
      },
      marketing: {
        name: 'Marketing',
        displayName: 'Logiciel de marketing',
        tagline: 'Le dire à ceux que cela concerne',
        description:
          'Un logiciel de marketing envoie e-mails, publications et publicités, et montre ce qu’ils ont rapporté.',
        features: {
          0: 'Des listes qui suivent des conditions',
          1: 'Des newsletters à votre image',
          2: 'Publications et publicités dans un seul plan',
          3: 'Des résultats jusqu’à la vente',
        },
        faq: {
          0: {
            q: 'Qui reçoit mes e-mails ?',
            a: 'Seulement ceux qui en veulent. Qui se désabonne est laissé de côté partout.',
          },
          1: {
            q: 'Me faut-il un graphiste ?',
            a: 'Les modèles arrivent avec votre logo, vos couleurs et vos polices.',
          },
        },
      },
      'design-software': {
        name: 'Design',
        displayName: 'Logiciel de design',
        tagline: 'Votre image, peu importe qui la crée',
        description:
          'Un logiciel de design crée affiches, publications, diapositives et étiquettes, pour ceux qui dessinent et pour les autres.',
        features: {
          0: 'Couleurs et polices de la marque dans chaque éditeur',
          1: 'Des modèles avec des règles',
          2: 'Plusieurs personnes sur une page',
          3: 'Formats d’impression et d’écran d’une même création',
        },
        faq: {
          0: {
            q: 'Puis-je ouvrir mes anciens fichiers ?',
            a: 'Les fichiers PDF, SVG, PowerPoint et PSD arrivent avec leurs textes et leurs calques.',
          },
          1: { q: 'Des collègues peuvent-ils abîmer un modèle ?', a: 'Non. Vous dites ce qui peut y être changé.' },
        },
      },
      'knowledge-base': {
        name: 'Connaissances',
        displayName: 'Logiciel de base de connaissances',
        tagline: 'Ce que l’un sait, tous le trouvent',
        description: 'Une base de connaissances garde la façon de faire les choses, et la retrouve.',
        features: {
          0: 'Un wiki avec tableaux et fichiers',
          1: 'Des réponses qui citent leur source',
          2: 'Des droits pour chaque page',
          3: 'Import depuis un autre wiki',
        },
        faq: {
          0: {
            q: 'Qui peut lire une page ?',
            a: 'Ceux que vous choisissez. Les réponses n’utilisent jamais une page que la personne ne peut pas ouvrir.',
          },
          1: { q: 'Les clients peuvent-ils la lire aussi ?', a: 'Oui, les parties que vous ouvrez à tous.' },
        },
      },
      automation: {
        name: 'Automatisation',
        displayName: 'Logiciel d’automatisation',
        tagline: 'Quand ceci arrive, fais cela',
        description:
          'L’automatisation fait ce que des gens feraient chaque fois à la main, comme envoyer un fichier après une vente.',
        features: {
          0: 'Commence par ce qui arrive dans votre entreprise',
          1: 'Conditions et temps d’attente',
          2: 'Des approbations en chemin',
          3: 'Un journal de chaque exécution',
        },
        faq: {
          0: {
            q: 'Dois-je écrire du code ?',
            a: 'Non. Vous choisissez des étapes dans une liste, ou vous les décrivez.',
          },
          1: { q: 'Et si une étape échoue ?', a: 'L’exécution dit où elle s’est arrêtée, et pourquoi.' },
        },
      },
      invoicing: {
        name: 'Facturation',
        displayName: 'Logiciel de facturation',
        tagline: 'Écrite une fois, payée plus tôt',
        description: 'Un logiciel de facturation écrit les factures, les envoie, et sait lesquelles sont payées.',
        features: {
          0: 'Factures depuis devis et commandes',
          1: 'Relances en un clic',
          2: 'Paiement par carte ou banque',
          3: 'Paiements trouvés sur votre compte',
        },
        faq: {
          0: { q: 'Puis-je garder mes numéros ?', a: 'Oui. Dites quel numéro vient ensuite.' },
          1: { q: 'Que reçoit mon client ?', a: 'Une page avec la facture, un moyen de payer, et un PDF.' },
        },
      },
      accounting: {
        name: 'Comptabilité',
        displayName: 'Logiciel de comptabilité',
        tagline: 'Des comptes qui suivent le travail',
        description: 'Un logiciel de comptabilité tient le grand livre, la banque et les taxes d’une entreprise.',
        features: {
          0: 'Une écriture pour chaque pièce',
          1: 'Des lignes de banque qui trouvent leur facture',
          2: 'Rapports de taxes par région',
          3: 'Budgets à côté des chiffres réels',
        },
        faq: {
          0: { q: 'Mon comptable peut-il y travailler ?', a: 'Oui. Invitez-le avec les droits dont il a besoin.' },
          1: { q: 'Puis-je commencer en milieu d’année ?', a: 'Oui, avec vos soldes d’ouverture.' },
        },
      },
      'project-management': {
        name: 'Projets',
        displayName: 'Logiciel de gestion de projets',
        tagline: 'Ce qui vient ensuite, et à qui c’est',
        description: 'La gestion de projets montre ce qu’il faut faire, par qui et pour quand.',
        features: {
          0: 'Listes, tableaux et frises',
          1: 'Des tâches à côté de leur client',
          2: 'Objectifs du trimestre',
          3: 'Des heures qui arrivent sur la facture',
        },
        faq: {
          0: {
            q: 'Puis-je inviter quelqu’un à un seul projet ?',
            a: 'Oui. Les projets privés ne s’ouvrent qu’à ceux que vous nommez.',
          },
          1: { q: 'Dois-je utiliser toutes les vues ?', a: 'Non. Chacun choisit la sienne.' },
        },
      },
      hr: {
        name: 'RH',
        displayName: 'Logiciel RH',
        tagline: 'Plus de temps pour les gens',
        description: 'Un logiciel RH tient dossiers, congés et paie, et donne à chacun ce qui le concerne.',
        features: {
          0: 'Des dossiers que peu de gens ouvrent',
          1: 'Des congés selon les règles du pays',
          2: 'La paie avec ses écritures',
          3: 'Le recrutement jusqu’au premier jour',
        },
        faq: {
          0: { q: 'Qui voit ce que gagne quelqu’un ?', a: 'La personne elle-même, et ceux qui s’occupent des RH.' },
          1: { q: 'Peut-on demander un congé depuis un téléphone ?', a: 'Oui, et le responsable y répond aussi.' },
        },
      },
      esignature: {
        name: 'Signature',
        displayName: 'Logiciel de signature électronique',
        tagline: 'Convenu, signé, retrouvé',
        description: 'Un logiciel de signature électronique fait signer les accords dans le navigateur, et le prouve.',
        features: {
          0: 'Signature sur tout téléphone',
          1: 'Un ordre fixe, avec des rappels',
          2: 'Des modèles remplis depuis vos données',
          3: 'Un exemplaire scellé pour chacun',
        },
        faq: {
          0: { q: 'Les autres ont-ils besoin d’un compte ?', a: 'Non. Ils ouvrent le lien dans leur e-mail.' },
          1: { q: 'Quelqu’un peut-il refuser ?', a: 'Oui, et vous lisez pourquoi.' },
        },
      },
      'website-builder': {
        name: 'Sites web',
        displayName: 'Créateurs de sites web',
        tagline: 'En ligne, et au pas avec la boutique',
        description: 'Un créateur de sites fait des pages sans code, et les met en ligne.',
        features: {
          0: 'Des blocs à votre image',
          1: 'Une boutique avec votre vrai stock',
          2: 'Des formulaires qui remplissent vos listes',
          3: 'Votre propre domaine',
        },
        faq: {
          0: { q: 'Puis-je utiliser mon domaine ?', a: 'Oui, ou en acheter un ici.' },
          1: {
            q: 'Que voient les visiteurs pendant que je modifie ?',
            a: 'La page telle que vous l’avez publiée en dernier.',
          },
        },
      },
      'chat-meetings': {
        name: 'Chat et réunions',
        displayName: 'Chat d’équipe et réunions',
        tagline: 'Parler à côté du travail',
        description:
          'Le chat d’équipe et les réunions permettent de se parler tout de suite, et de retrouver plus tard ce qui a été dit.',
        features: {
          0: 'Canaux et fils',
          1: 'Appels depuis le navigateur',
          2: 'Des notes avec ce qui a été promis',
          3: 'Des invités sans compte',
        },
        faq: {
          0: { q: 'Des clients peuvent-ils se joindre à un appel ?', a: 'Oui, par un lien et sans compte.' },
          1: { q: 'Tout est-il enregistré ?', a: 'Non. Seulement si quelqu’un le lance, et tous le voient alors.' },
        },
      },
      'pdf-tools': {
        name: 'Outils PDF',
        displayName: 'Outils PDF',
        tagline: 'Ouvrir, modifier, signer, fini',
        description: 'Les outils PDF modifient des documents qui devaient être terminés.',
        features: {
          0: 'Des textes qui restent des textes',
          1: 'Votre marque dans un ancien document',
          2: 'Signatures dans le navigateur',
          3: 'De nombreuses lettres d’un tableau',
        },
        faq: {
          0: { q: 'Où vont mes fichiers ?', a: 'Dans votre propre espace de travail, et nulle part ailleurs.' },
          1: {
            q: 'Un PDF modifié garde-t-il son aspect ?',
            a: 'Les polices du fichier sont utilisées quand c’est possible. Vous voyez la page avant de l’enregistrer.',
          },
        },
      },
    },
    competitors: {
      'stand-alone-crm': {
        name: 'CRM isolé',
        description:
          'Un programme pour les ventes seules, à côté de vos e-mails, de vos factures et de votre calendrier.',
        fits: 'Vous avez une grande équipe de vente avec ses propres processus, et des gens qui s’occupent du programme.',
        differences: {
          0: {
            subject: 'Factures',
            there: 'Dans un autre programme, par une connexion',
            here: 'Faites depuis la vente',
          },
          1: { subject: 'E-mails', there: 'Copiés par une extension', here: 'Dans l’historique, tout seuls' },
          2: {
            subject: 'Service client',
            there: 'Vu par sa seule équipe',
            here: 'Les tickets sont à côté de la vente',
          },
        },
      },
      'contact-spreadsheet': {
        name: 'Tableau de contacts',
        description: 'Un tableau avec des noms, des adresses et une colonne pour les notes.',
        fits: 'Vous êtes seul, et connaissez chacun de vos clients.',
        differences: {
          0: {
            subject: 'Historique',
            there: 'Ce que quelqu’un a pensé à écrire',
            here: 'E-mails, appels et factures par date',
          },
          1: {
            subject: 'Travail à plusieurs',
            there: 'Le dernier qui enregistre gagne',
            here: 'Tous voient les changements aussitôt',
          },
          2: { subject: 'Relances', there: 'Dans votre tête', here: 'Des tâches avec une date' },
        },
      },
      'legacy-erp-suite': {
        name: 'Suite ERP classique',
        description:
          'Un grand système, mis en place par des consultants, pour des entreprises avec un service par étape.',
        fits: 'Vous avez plusieurs usines, avec des règles que seul un système à vous peut suivre.',
        differences: {
          0: {
            subject: 'Démarrage',
            there: 'Un projet avec des consultants',
            here: 'Importez vos articles et commencez',
          },
          1: { subject: 'Changements', there: 'Commandés à un partenaire', here: 'Faits dans les paramètres' },
          2: {
            subject: 'Utilisateurs',
            there: 'Quelques personnes formées',
            here: 'Tout le monde, dans la limite que vous fixez',
          },
        },
      },
      'stock-spreadsheet': {
        name: 'Tableau de stock',
        description: 'Un tableau qui dit combien il y en a, tant que tous le tiennent.',
        fits: 'Vous avez peu d’articles, et une seule personne qui les prend en rayon.',
        differences: {
          0: { subject: 'Ventes', there: 'Déduites à la main', here: 'Déduites à chaque vente' },
          1: { subject: 'Commandes', there: 'Écrites quand il n’y en a plus', here: 'Proposées avant la rupture' },
          2: { subject: 'Coûts', there: 'Estimés', here: 'Connus pour chaque livraison' },
        },
      },
      'shared-inbox': {
        name: 'Boîte mail partagée',
        description: 'Une boîte que plusieurs personnes ouvrent avec le même mot de passe.',
        fits: 'Deux personnes répondent à quelques messages par jour, côte à côte.',
        differences: {
          0: {
            subject: 'Qui répond',
            there: 'Qui l’ouvre en premier, parfois deux',
            here: 'Une personne, vue de tous',
          },
          1: { subject: 'Anciennes questions', there: 'Trouvées en cherchant', here: 'Dans l’historique du client' },
          2: {
            subject: 'Réponses tardives',
            there: 'Remarquées quand on se plaint',
            here: 'Signalées avant d’être en retard',
          },
        },
      },
      'stand-alone-helpdesk': {
        name: 'Helpdesk isolé',
        description: 'Un programme pour le seul service client, payé par personne qui répond.',
        fits: 'Vous dirigez une grande équipe qui se relaie, avec des objectifs à la minute.',
        differences: {
          0: { subject: 'Commandes et factures', there: 'Cherchées ailleurs', here: 'À côté de la question' },
          1: { subject: 'Collègues', there: 'Il leur faut une licence pour aider', here: 'Aident d’où ils sont' },
          2: { subject: 'Remboursements', there: 'Demandés par e-mail', here: 'Faits depuis la commande' },
        },
      },
      'cash-register': {
        name: 'Caisse enregistreuse',
        description: 'Une machine avec des touches, un tiroir et un rouleau de papier.',
        fits: 'Vous vendez quelques articles en espèces, et les comptez le soir.',
        differences: {
          0: { subject: 'Prix', there: 'Changés sur la machine', here: 'Changés une fois, pour toutes les caisses' },
          1: { subject: 'Chiffres', there: 'Une bande de papier', here: 'Par heure, article et personne' },
          2: { subject: 'Comptes', there: 'Recopiés de la bande', here: 'Écrits à la clôture de la caisse' },
        },
      },
      'tablet-till-app': {
        name: 'Application de caisse sur tablette',
        description: 'Une application pour vendre, avec des rapports dans un compte à part.',
        fits: 'Vous avez une boutique, et quelqu’un d’autre tient ses comptes et son stock.',
        differences: {
          0: { subject: 'Stock', there: 'Celui de la boutique seule', here: 'Le même que la boutique en ligne' },
          1: {
            subject: 'Clients',
            there: 'Des points dans l’application',
            here: 'Les clients de toute l’entreprise',
          },
          2: { subject: 'Personnel', there: 'Une autre liste', here: 'Services et heures arrivent à la paie' },
        },
      },
      'newsletter-only-tool': {
        name: 'Simple outil de newsletter',
        description: 'Un service qui envoie des e-mails à une liste que vous apportez chaque fois.',
        fits: 'Vous écrivez une fois par mois à des lecteurs qui ne sont pas clients.',
        differences: {
          0: {
            subject: 'Listes',
            there: 'Exportées et importées',
            here: 'Vos clients, tels qu’ils sont aujourd’hui',
          },
          1: { subject: 'Résultats', there: 'Ouvert et cliqué', here: 'Répondu et acheté' },
          2: { subject: 'Images', there: 'Envoyées à nouveau', here: 'De vos propres fichiers' },
        },
      },
      'stand-alone-marketing-suite': {
        name: 'Suite marketing isolée',
        description: 'Un grand programme pour les campagnes, avec une copie de vos clients.',
        fits: 'Une équipe ne travaille qu’aux campagnes, dans de nombreux pays.',
        differences: {
          0: { subject: 'Clients', there: 'Une copie à tenir à jour', here: 'Les mêmes que voient les ventes' },
          1: { subject: 'Créations', there: 'Faites ailleurs', here: 'Faites ici, avec votre marque' },
          2: { subject: 'Budget', there: 'Fixé dans chaque réseau', here: 'Réparti et plafonné au même endroit' },
        },
      },
      'online-template-editor': {
        name: 'Éditeur de modèles en ligne',
        description: 'Un site avec de nombreux modèles, que d’autres utilisent aussi.',
        fits: 'Il vous faut une carte de temps en temps, et vous n’avez pas de marque à suivre.',
        differences: {
          0: { subject: 'Aspect', there: 'Celui du modèle', here: 'Celui de votre marque' },
          1: { subject: 'Prix et noms', there: 'Saisis', here: 'Remplis depuis vos listes' },
          2: { subject: 'Fichiers', there: 'Téléchargés et envoyés', here: 'Dans la bibliothèque de l’équipe' },
        },
      },
      'desktop-design-program': {
        name: 'Logiciel de design à installer',
        description: 'Un programme pour professionnels, installé sur leurs ordinateurs.',
        fits: 'Vous dessinez toute la journée pour l’impression, et il vous faut tous les outils possibles.',
        differences: {
          0: { subject: 'Collègues', there: 'Demandent chaque changement', here: 'Changent ce qu’ils peuvent' },
          1: { subject: 'Versions', there: 'Des fichiers aux longs noms', here: 'Un fichier avec son historique' },
          2: { subject: 'Retours', there: 'Par e-mail', here: 'À côté de l’endroit concerné' },
        },
      },
      'shared-document-folder': {
        name: 'Dossier de documents partagé',
        description: 'Des documents dans des dossiers, nommés par ceux qui les ont écrits.',
        fits: 'Vous avez peu de documents, et une personne qui les range.',
        differences: {
          0: { subject: 'Recherche', there: 'Par le nom d’un fichier', here: 'Par une question' },
          1: { subject: 'Anciens textes', there: 'À côté des nouveaux', here: 'Dans l’historique de la page' },
          2: { subject: 'Liens', there: 'Se cassent quand un fichier bouge', here: 'Suivent la page' },
        },
      },
      'stand-alone-wiki': {
        name: 'Wiki isolé',
        description: 'Un wiki dans un compte à part, loin du travail qu’il décrit.',
        fits: 'Une équipe de rédacteurs s’occupe d’un grand manuel.',
        differences: {
          0: { subject: 'Droits', there: 'Tenus une seconde fois', here: 'Ceux de votre équipe' },
          1: { subject: 'Clients et projets', there: 'Nommés', here: 'Liés, tels qu’ils sont aujourd’hui' },
          2: { subject: 'Questions', there: 'Posées dans le chat', here: 'Le wiki y répond sur place' },
        },
      },
      'connector-service': {
        name: 'Service de connexion',
        description: 'Un service qui porte les données d’un programme à l’autre.',
        fits: 'Vous utilisez de nombreux programmes que vous voulez garder.',
        differences: {
          0: { subject: 'Connexions', there: 'Une par programme', here: 'Aucune à l’intérieur de Zorvex' },
          1: { subject: 'Prix', there: 'Au nombre d’étapes', here: 'Compris dans votre espace de travail' },
          2: { subject: 'Pannes', there: 'Entre deux programmes', here: 'Dans un seul journal' },
        },
      },
      'home-made-scripts': {
        name: 'Scripts maison',
        description: 'De petits programmes que quelqu’un a écrits, et qui tournent quelque part.',
        fits: 'Vous avez des gens qui les écrivent, et qui restent.',
        differences: {
          0: { subject: 'Changements', there: 'Par qui les a écrits', here: 'Par qui en a besoin' },
          1: { subject: 'Mots de passe', there: 'Dans le script', here: 'Gardés à part' },
          2: { subject: 'Arrêts', there: 'Remarqués plus tard', here: 'Signalés aussitôt' },
        },
      },
      'spreadsheet-invoicing': {
        name: 'Factures dans un tableur',
        description: 'La facture du mois dernier, enregistrée sous un autre nom.',
        fits: 'Vous écrivez une ou deux factures par mois, aux mêmes personnes.',
        differences: {
          0: { subject: 'Numéros', there: 'Comptés à la main', here: 'Donnés dans l’ordre, jamais deux fois' },
          1: { subject: 'Paiements', there: 'Cherchés à la banque', here: 'Rapprochés de la facture' },
          2: { subject: 'TVA', there: 'Additionnée à la fin', here: 'Connue chaque jour' },
        },
      },
      'online-invoice-generator': {
        name: 'Générateur de factures en ligne',
        description: 'Un formulaire sur un site, qui rend un PDF.',
        fits: 'Il vous faut une seule facture aujourd’hui.',
        differences: {
          0: { subject: 'Clients', there: 'Saisis chaque fois', here: 'Choisis dans votre liste' },
          1: { subject: 'Relances', there: 'À vous d’y penser', here: 'Proposées en cas de retard' },
          2: { subject: 'Comptes', there: 'Saisis à nouveau', here: 'S’écrivent seuls' },
        },
      },
      'desktop-accounting-program': {
        name: 'Logiciel de comptabilité à installer',
        description: 'Un programme sur l’ordinateur de la personne qui tient les comptes.',
        fits: 'Une seule personne fait tout, et nul autre n’a besoin des chiffres.',
        differences: {
          0: { subject: 'Reçus', there: 'Dans un classeur', here: 'Avec leur écriture' },
          1: {
            subject: 'Chiffres',
            there: 'Quand quelqu’un les envoie',
            here: 'Ceux du jour, pour qui peut les voir',
          },
          2: { subject: 'Ventes et paie', there: 'Saisies ou importées', here: 'Comptabilisées toutes seules' },
        },
      },
      'bookkeeping-spreadsheet': {
        name: 'Comptabilité dans un tableur',
        description: 'Recettes et dépenses dans un tableau, jusqu’à ce que le comptable en veuille plus.',
        fits: 'Votre entreprise a peu de paiements et pas de salariés.',
        differences: {
          0: {
            subject: 'Erreurs',
            there: 'Trouvées en fin d’année',
            here: 'Refusées si une écriture ne tombe pas juste',
          },
          1: { subject: 'Changements', there: 'Ne laissent aucune trace', here: 'Sont des écritures à part' },
          2: { subject: 'Rapports', there: 'Construits par vous', here: 'Prêts pour toute période' },
        },
      },
      'stand-alone-task-board': {
        name: 'Tableau de tâches isolé',
        description: 'Des cartes en colonnes, sur un site à part.',
        fits: 'Une petite équipe travaille à une seule chose, sans clients.',
        differences: {
          0: { subject: 'Fichiers', there: 'Joints à chaque carte', here: 'Liés depuis la bibliothèque' },
          1: { subject: 'Clients', there: 'Un nom sur une carte', here: 'Avec leurs e-mails et commandes' },
          2: { subject: 'Heures', there: 'Dans un autre programme', here: 'Sur la tâche' },
        },
      },
      'task-spreadsheet': {
        name: 'Tâches dans un tableur',
        description: 'Un tableau avec des tâches, des noms et des couleurs.',
        fits: 'Vous préparez un seul événement avec quelques personnes.',
        differences: {
          0: { subject: 'Nouvelles', there: 'Demandez, ou ouvrez-le', here: 'Annoncées quand cela vous concerne' },
          1: { subject: 'Ordre', there: 'Trié par le dernier passé', here: 'Par jour et urgence' },
          2: { subject: 'Terminé', there: 'Une couleur', here: 'Une étape que d’autres peuvent suivre' },
        },
      },
      'stand-alone-hr-system': {
        name: 'Système RH isolé',
        description: 'Un programme pour les RH, avec une liste de personnes à côté de celle de l’entreprise.',
        fits: 'Un grand service RH travaille dans de nombreux pays.',
        differences: {
          0: { subject: 'Comptes', there: 'Créés une seconde fois', here: 'Se ferment le dernier jour' },
          1: { subject: 'Paie', there: 'Envoyée au comptable', here: 'Passée dans les comptes' },
          2: { subject: 'Congés', there: 'Dans un calendrier à part', here: 'Dans le calendrier de l’équipe' },
        },
      },
      'staff-spreadsheet': {
        name: 'Personnel dans un tableur',
        description: 'Un tableau avec noms, salaires et jours de congé.',
        fits: 'Vous employez une ou deux personnes.',
        differences: {
          0: {
            subject: 'Secrets',
            there: 'Ouverts à qui trouve le fichier',
            here: 'Ouverts à ceux qui peuvent les voir',
          },
          1: { subject: 'Jours de congé', there: 'Comptés à la main', here: 'Comptés selon les règles' },
          2: { subject: 'Contrats', there: 'Dans un tiroir', here: 'Avec la personne, signés' },
        },
      },
      'stand-alone-signing-service': {
        name: 'Service de signature isolé',
        description: 'Un service où vous déposez chaque document, et d’où vous le récupérez.',
        fits: 'Il vous faut des signatures d’une forme juridique particulière.',
        differences: {
          0: { subject: 'Documents', there: 'Déposés chaque fois', here: 'Écrits et remplis ici' },
          1: { subject: 'Après la signature', there: 'Téléchargés et classés', here: 'Avec la vente ou la personne' },
          2: { subject: 'Prix', there: 'Par document ou par personne', here: 'Compris dans votre espace de travail' },
        },
      },
      'print-sign-and-scan': {
        name: 'Imprimer, signer, scanner',
        description: 'Du papier, un stylo et un scanner.',
        fits: 'La loi exige de l’encre.',
        differences: {
          0: {
            subject: 'Temps',
            there: 'Jusqu’à ce que tous aient une imprimante',
            here: 'Jusqu’à ce que tous aient regardé',
          },
          1: { subject: 'Preuve', there: 'L’image d’une signature', here: 'Qui a signé quoi, et quand' },
          2: { subject: 'Pages manquantes', there: 'Remarquées plus tard', here: 'Impossible' },
        },
      },
      'stand-alone-site-builder': {
        name: 'Créateur de sites isolé',
        description: 'Un service pour sites web, avec une petite boutique et une liste de visiteurs.',
        fits: 'Votre site est tout ce que vous gérez en ligne.',
        differences: {
          0: { subject: 'Produits', there: 'Tenus une seconde fois', here: 'De votre catalogue' },
          1: { subject: 'Messages', there: 'Arrivent par e-mail', here: 'Arrivent comme clients et tickets' },
          2: { subject: 'Aspect', there: 'Réglé à nouveau', here: 'Celui de votre marque' },
        },
      },
      'self-hosted-blog-system': {
        name: 'Système de blog auto-hébergé',
        description: 'Un programme sur votre propre serveur, avec des extensions de nombreux éditeurs.',
        fits: 'Vous avez quelqu’un qui tient le serveur et les extensions à jour.',
        differences: {
          0: { subject: 'Mises à jour', there: 'À vous de les installer', here: 'Faites' },
          1: {
            subject: 'Extensions',
            there: 'Chacune avec ses défauts',
            here: 'Inutiles pour boutique et formulaires',
          },
          2: {
            subject: 'Sécurité',
            there: 'Celle de la plus vieille extension',
            here: 'Les pages publiées n’exécutent aucun programme',
          },
        },
      },
      'stand-alone-team-chat': {
        name: 'Chat d’équipe isolé',
        description: 'Un chat à côté de tous les autres programmes, plein de liens vers eux.',
        fits: 'Votre équipe vit dans le chat, et aime ses extensions.',
        differences: {
          0: { subject: 'Tâches', there: 'Perdues entre les messages', here: 'Faites depuis un message' },
          1: { subject: 'Fichiers', there: 'Envoyés à nouveau', here: 'Ceux de la bibliothèque' },
          2: { subject: 'Réunions', there: 'Un autre programme', here: 'À un clic du chat' },
        },
      },
      'group-messenger': {
        name: 'Messagerie de groupe',
        description: 'L’application que tout le monde a déjà sur son téléphone.',
        fits: 'Vous êtes quelques-uns, qui se voient aussi en privé.',
        differences: {
          0: { subject: 'Qui part', there: 'Emporte les messages', here: 'Perd l’accès le jour même' },
          1: {
            subject: 'Soirées',
            there: 'Travail et vie privée dans une liste',
            here: 'Au calme quand vous le dites',
          },
          2: { subject: 'Recherche', there: 'Faire défiler', here: 'Par personne, fichier et jour' },
        },
      },
      'online-pdf-converter': {
        name: 'Convertisseur PDF en ligne',
        description: 'Un site qui prend un fichier, et en rend un autre.',
        fits: 'Vous changez le format d’un fichier sans importance.',
        differences: {
          0: { subject: 'Votre fichier', there: 'Sur le serveur d’un inconnu', here: 'Dans votre espace de travail' },
          1: { subject: 'Changements', there: 'Un seul type par page', here: 'Tous dans un éditeur' },
          2: { subject: 'Ensuite', there: 'Un téléchargement', here: 'Partagé, signé ou envoyé' },
        },
      },
      'desktop-pdf-editor': {
        name: 'Éditeur PDF à installer',
        description: 'Un programme pour fichiers PDF, avec une licence par ordinateur.',
        fits: 'Vous préparez chaque jour des fichiers pour un imprimeur.',
        differences: {
          0: { subject: 'Collègues', there: 'Ont besoin d’une licence, eux aussi', here: 'Ouvrent le même document' },
          1: { subject: 'Aspect', there: 'Corrigé ligne par ligne', here: 'Changé d’un coup' },
          2: { subject: 'Signature', there: 'Envoyée par e-mail', here: 'Demandée depuis le fichier' },
        },
      },
    },
  },
}
