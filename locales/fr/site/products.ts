/** Their names are in `site.ts`, as the home page lists them all. */
export default {
  data: {
    products: {
      crm: {
        headline: 'Des ventes qui avancent seules',
        description: 'Sociétés, contacts et ventes, avec chaque e-mail, appel et facture dans un seul historique.',
        words: 'clients prospects ventes commercial relation',
        features: {
          0: 'Importer sociétés et contacts d’un fichier',
          1: 'Trouver et fusionner les clients en double',
          2: 'La santé client montre qui pourrait partir',
          3: 'Des demandes trouvées dans vos e-mails',
          4: 'Contrats avec dates de renouvellement',
          5: 'Page de prise de rendez-vous',
        },
        acts: {
          0: { title: 'Voir', text: 'Un tableau montre où en est chaque vente, et ce qu’elle vaut.' },
          1: {
            title: 'Relancer',
            text: 'E-mails, appels et réunions sont dans l’historique sans que personne les y copie.',
          },
          2: { title: 'Conclure', text: 'Une vente gagnée devient un devis, une commande et une facture.' },
        },
        parts: {
          0: { name: 'L’étape', text: 'Faites avancer la vente' },
          1: { name: 'La valeur', text: 'Additionnée en haut' },
          2: { name: 'Qui vend', text: 'Une personne par vente' },
          3: { name: 'Le jour', text: 'Où elle devrait se conclure' },
        },
      },
      invoicing: {
        headline: 'Des factures qui connaissent la commande',
        description: 'Prenez le devis accepté, relisez la page, envoyez-la. Ce que reçoit la banque trouve sa facture.',
        words: 'facture factures devis abonnements relances',
        features: {
          0: 'Factures récurrentes',
          1: 'Devis et estimations',
          2: 'Avoirs',
          3: 'Payer une facture en ligne par carte',
          4: 'Liens de paiement',
          5: 'Factures en d’autres devises',
          6: 'Plusieurs taux de taxe sur une facture',
        },
        acts: {
          0: {
            title: 'Écrire',
            text: 'D’un côté vous remplissez, de l’autre se trouve la page que reçoit votre client.',
          },
          1: { title: 'Relancer', text: 'Les factures en retard sont en tête de liste. Une relance, un clic.' },
          2: {
            title: 'Rapprocher',
            text: 'Les lignes de banque sont à côté des factures qu’elles paient. Vous confirmez.',
          },
        },
        parts: {
          0: { name: 'Votre entreprise', text: 'Son logo et ses couleurs' },
          1: { name: 'Votre client', text: 'Avec l’adresse des ventes' },
          2: { name: 'Le devis', text: 'Ses lignes et ses prix' },
          3: { name: 'La taxe', text: 'Va au grand livre' },
        },
      },
      helpdesk: {
        headline: 'Les réponses de toute l’équipe',
        description:
          'Les questions reçues par e-mail, site et téléphone en une liste, à côté de ce que le client a acheté.',
        words: 'support assistance tickets chatbot réclamations avis',
        features: {
          0: 'Chat sur votre site avec un bot qui passe la main',
          1: 'Tickets par urgence et échéance',
          2: 'Enquêtes et avis clients',
          3: 'Boîtes partagées pour les services',
        },
        acts: {
          0: { title: 'Rassembler', text: 'E-mails, chats et formulaires arrivent comme tickets au même endroit.' },
          1: { title: 'Répondre', text: 'Les collègues voient qui écrit déjà, et s’aident par des notes.' },
          2: {
            title: 'Apprendre',
            text: 'Les bonnes réponses deviennent des articles que les clients trouvent eux-mêmes.',
          },
        },
        parts: {
          0: { name: 'La question', text: 'Par e-mail, chat ou formulaire' },
          1: { name: 'Votre réponse', text: 'Avec un brouillon si besoin' },
          2: { name: 'Le temps', text: 'Avant qu’il soit trop tard' },
          3: { name: 'Le client', text: 'Avec ce qu’il achète' },
        },
      },
      marketing: {
        headline: 'Des campagnes qui connaissent vos clients',
        description: 'E-mails, publications et publicités, planifiés à côté des clients à qui ils s’adressent.',
        words: 'publicité annonces campagnes audience',
        features: {
          0: 'Des publicités planifiées pour plusieurs réseaux',
          1: 'Une limite au coût des publicités',
          2: 'Des relances qui se font seules',
          3: 'Segments et publics cibles',
        },
        acts: {
          0: { title: 'Choisir', text: 'Les listes suivent des conditions, comme qui a acheté cette année.' },
          1: { title: 'Envoyer', text: 'Les e-mails ne vont qu’à ceux qui en veulent.' },
          2: { title: 'Compter', text: 'Voyez ce qu’a rapporté chaque campagne, jusqu’à la vente.' },
        },
        parts: {
          0: { name: 'Ouvert', text: 'À côté de votre taux habituel' },
          1: { name: 'Réponses', text: 'S’ouvrent d’ici' },
          2: { name: 'Qui se désabonne', text: 'Ne reçoit plus rien' },
          3: { name: 'Qui a cliqué', text: 'Avec nom et jour' },
        },
      },
      'email-marketing': {
        headline: 'Des newsletters à votre image',
        description:
          'Créez une newsletter avec votre logo et vos couleurs, voyez-la comme dans une boîte de réception, et envoyez-la.',
        words: 'newsletter infolettre mailing emailing',
        features: {
          0: 'Champs personnels comme le prénom',
          1: 'Désabonnement en un clic',
          2: 'Séquences d’e-mails',
          3: 'Envoi depuis votre domaine',
        },
        acts: {
          0: {
            title: 'Créer',
            text: 'Les modèles arrivent avec votre logo, votre nom, votre adresse et vos couleurs.',
          },
          1: {
            title: 'Vérifier',
            text: 'Liens manquants, objets trop longs et images lourdes se repèrent avant l’envoi.',
          },
          2: { title: 'Suivre', text: 'Qui a ouvert, cliqué ou répondu figure dans son historique.' },
        },
        parts: {
          0: { name: 'L’objet', text: 'Coupé comme dans les boîtes' },
          1: { name: 'Votre logo', text: 'Arrive avec le modèle' },
          2: { name: 'La boîte', text: 'Vue avant l’envoi' },
          3: { name: 'Vos images', text: 'De vos propres fichiers' },
        },
      },
      'social-scheduler': {
        headline: 'Des publications prévues, puis publiées',
        description:
          'Planifiez vos publications dans un calendrier, avec des images de vos fichiers et de vos créations.',
        words: 'publications réseaux sociaux hashtags',
        features: {
          0: 'Idées et scripts pour vidéos courtes',
          1: 'Publier des images avec hashtags',
          2: 'Planifier pour des collègues',
        },
        acts: {
          0: {
            title: 'Planifier',
            text: 'Voyez le mois d’un coup d’œil, et glissez une publication vers un autre jour.',
          },
          1: { title: 'Préparer', text: 'Chaque réseau reçoit la forme qu’il accepte.' },
          2: { title: 'Publier', text: 'Les publications partent à l’heure, et le disent si un réseau refuse.' },
        },
        parts: {
          0: { name: 'Le mois', text: 'Planifié d’un coup d’œil' },
          1: { name: 'Publié', text: 'À son heure' },
          2: { name: 'Un brouillon', text: 'Glissez-le vers son jour' },
        },
      },
      forms: {
        headline: 'Des formulaires qui remplissent vos listes',
        description:
          'Placez un formulaire sur n’importe quel site. Ses réponses deviennent contacts, tickets ou tâches.',
        words: 'formulaire questionnaire sondage enquête inscription',
        features: {
          0: 'Formulaires de contact',
          1: 'Questionnaires et enquêtes',
          2: 'Envoi de fichiers dans les formulaires',
        },
        acts: {
          0: { title: 'Construire', text: 'Choisissez les questions, et voyez le formulaire comme vos visiteurs.' },
          1: { title: 'Placer', text: 'Envoyez son lien, ou mettez-le sur votre site.' },
          2: { title: 'Utiliser', text: 'Les réponses arrivent là où vous travaillez avec.' },
        },
        parts: {
          0: { name: 'Vos questions', text: 'Dans l’ordre voulu' },
          1: { name: 'Un choix', text: 'Avec vos propres réponses' },
          2: { name: 'Un contact', text: 'Arrive dans votre liste' },
          3: { name: 'Une date', text: 'Depuis un calendrier' },
        },
      },
      pos: {
        headline: 'Une boutique, tous les canaux',
        description: 'Comptoir, tables, cuisine et commandes en ligne partagent une carte et un stock.',
        words: 'restaurant café magasin commerce carte cuisine réservations location fidélité',
        features: {
          0: 'Réservation de tables',
          1: 'Commande en ligne par code QR',
          2: 'Points fidélité pour les habitués',
          3: 'Location de matériel avec caution',
          4: 'Liste d’attente pour les clients',
        },
        acts: {
          0: { title: 'Vendre', text: 'Au comptoir, à table ou depuis le téléphone d’un client.' },
          1: { title: 'Cuisiner', text: 'Les commandes arrivent en cuisine dans l’ordre où elles sont attendues.' },
          2: { title: 'Réapprovisionner', text: 'Chaque vente sort du stock, et ce qui s’épuise est sur une liste.' },
        },
        parts: {
          0: { name: 'Assis', text: 'Et depuis combien de temps' },
          1: { name: 'Prêt', text: 'La cuisine le dit' },
          2: { name: 'Réservé', text: 'Avec nom et numéro' },
          3: { name: 'En attente', text: 'Vu avant les plaintes' },
        },
      },
      'epos-pos': {
        headline: 'Une caisse qui continue',
        description: 'Encaissez, prenez des espèces et imprimez un reçu, même sans connexion.',
        words: 'encaissement caisse ticket reçu hors ligne',
        features: {
          0: 'Ventes en espèces sans connexion',
          1: 'Remboursements au comptoir',
          2: 'Mettre une commande de côté et la reprendre',
          3: 'Lecteur de codes-barres',
        },
        acts: {
          0: { title: 'Commencer', text: 'Le personnel prend le comptoir avec un code PIN.' },
          1: {
            title: 'Vendre',
            text: 'Touchez les produits ou scannez-les. Les remises demandent à qui peut les accorder.',
          },
          2: { title: 'Clôturer', text: 'Comptez le tiroir, et voyez l’écart avec ce qui devrait s’y trouver.' },
        },
        parts: {
          0: { name: 'Produits', text: 'Touchez ou scannez' },
          1: { name: 'Dans la commande', text: 'Avec leur nombre' },
          2: { name: 'La commande', text: 'Modifiée d’une touche' },
          3: { name: 'Le total', text: 'Taxe comprise' },
        },
      },
      'ai-voice-sms': {
        headline: 'Des appels pris après la fermeture',
        description:
          'Un agent vocal répond d’après ce que vous avez écrit, et passe la main quand il faut une personne.',
        words: 'téléphone téléphonie appels répondeur sms',
        features: {
          0: 'Numéros de téléphone pour l’équipe',
          1: 'Messagerie vocale',
          2: 'SMS avec les clients',
          3: 'Groupes d’appel',
        },
        acts: {
          0: { title: 'Répondre', text: 'Il connaît vos horaires, vos prix et vos services.' },
          1: { title: 'Passer la main', text: 'L’appelant joint un collègue, ou laisse un message.' },
          2: { title: 'Écrire', text: 'Qui n’a joint personne reçoit un SMS, et la conversation continue là.' },
        },
        parts: {
          0: { name: 'Qui appelle', text: 'Avec sa société' },
          1: { name: 'Ce qu’il veut', text: 'Noté d’un clic' },
          2: { name: 'Notes', text: 'Les collègues y continuent' },
        },
      },
      'design-software': {
        headline: 'Tout à votre image',
        description:
          'Affiches, étiquettes et publications, avec les couleurs, les polices et les images de votre marque.',
        words: 'graphisme affiches flyers brochures étiquettes cartes modèles',
        features: {
          0: 'Obtenir une création dans un autre format',
          1: 'Modèles avec des règles sur ce qui peut changer',
          2: 'Export pour l’impression',
          3: 'Photos libres d’usage',
          4: 'Revenir à un état antérieur',
        },
        acts: {
          0: { title: 'Commencer', text: 'D’un modèle, d’un ancien PDF ou d’une page vide.' },
          1: {
            title: 'Travailler ensemble',
            text: 'Plusieurs personnes dessinent sur la même page et commentent à côté.',
          },
          2: { title: 'Multiplier', text: 'Une création en devient plusieurs, à partir des lignes d’un tableau.' },
        },
        parts: {
          0: { name: 'Votre police', text: 'Déjà dans le menu' },
          1: { name: 'Vos formes', text: 'Dessinées ou de la bibliothèque' },
          2: { name: 'Vos couleurs', text: 'Dans chaque éditeur' },
          3: { name: 'Chaque élément', text: 'Bouge seul' },
        },
      },
      presentations: {
        headline: 'Des diapositives à votre image',
        description:
          'Écrivez les diapositives ensemble, présentez-les dans le navigateur, et transmettez-les en fichier.',
        words: 'diapositives diaporama exposé powerpoint',
        features: { '0': 'Importer des fichiers PowerPoint', '1': 'Graphiques dans les diapositives' },
        acts: {
          0: { title: 'Écrire', text: 'Les mises en page gardent textes et images à leur place.' },
          1: { title: 'Présenter', text: 'Depuis tout navigateur, sur tout écran.' },
          2: { title: 'Partager', text: 'Par lien, en PDF ou en fichier PowerPoint.' },
        },
        parts: {
          0: { name: 'Vos mots', text: 'Dans votre propre police' },
          1: { name: 'La page', text: 'Dans tous les formats' },
          2: { name: 'Vos images', text: 'De vos propres fichiers' },
        },
      },
      whiteboard: {
        headline: 'Penser ensemble sur un mur',
        description: 'Notes, lignes et tampons sur une surface sans fin, pour tous en même temps.',
        words: 'brainstorming notes idées',
        features: { '0': 'Modèles de tableau blanc', '1': 'Notes adhésives' },
        acts: {
          0: { title: 'Recueillir', text: 'Écrivez une note après l’autre sans quitter le clavier.' },
          1: { title: 'Trier', text: 'Tracez des sections, et reliez ce qui va ensemble.' },
          2: { title: 'Reprendre', text: 'Le même tableau est là demain.' },
        },
        parts: {
          0: { name: 'Une section', text: 'Garde les choses en ordre' },
          1: { name: 'Une note', text: 'L’une après l’autre' },
          2: { name: 'Une ligne', text: 'Reste quand les notes bougent' },
          3: { name: 'Un tampon', text: 'Le dit sans mots' },
        },
      },
      'documents-ai': {
        headline: 'Écrit une fois, ensemble',
        description: 'Lettres, plans et rapports écrits à plusieurs, avec l’IA là où vous la demandez.',
        words: 'lettres textes rapports word traitement',
        features: {
          0: 'Importer des fichiers Word',
          1: 'Exporter en Word ou PDF',
          2: 'Commentaires et suggestions',
          3: 'Rédiger un brouillon avec l’IA',
        },
        acts: {
          0: { title: 'Écrire', text: 'Les pages sont comme imprimées, avec votre en-tête.' },
          1: { title: 'S’accorder', text: 'Suggérez des changements, et acceptez ou refusez chacun.' },
          2: { title: 'Envoyer', text: 'Une lettre à plusieurs personnes, remplie depuis un tableau.' },
        },
        parts: {
          0: { name: 'Titres', text: 'Font le plan' },
          1: { name: 'Listes', text: 'Se comptent seules' },
          2: { name: 'Une suggestion', text: 'À prendre ou à refuser' },
          3: { name: 'Un commentaire', text: 'À côté de ses mots' },
        },
      },
      spreadsheets: {
        headline: 'Des tableaux dignes de confiance',
        description: 'Formules, graphiques et filtres, pour tous en même temps et dans le navigateur.',
        words: 'excel tableau tableaux formules graphiques',
        features: {
          0: 'Importer des fichiers Excel et CSV',
          1: 'Tableaux croisés',
          2: 'Graphiques',
          3: 'Importer une feuille Google par son lien',
        },
        acts: {
          0: { title: 'Calculer', text: 'Tapez une formule, et glissez sur ce qu’elle doit additionner.' },
          1: { title: 'Comprendre', text: 'Triez, dessinez et résumez un tableau en quelques clics.' },
          2: { title: 'Protéger', text: 'Les autres lisent et copient, sans rien changer par accident.' },
        },
        parts: {
          0: { name: 'Un nombre', text: 'Change tous les prix' },
          1: { name: 'Une alerte', text: 'Colorée par une règle' },
          2: { name: 'Une formule', text: 'Glissez-la vers le bas' },
        },
      },
      'pdf-tools': {
        headline: 'Des PDF à nouveau modifiables',
        description:
          'Ouvrez un PDF avec ses textes et ses images, modifiez-le, signez-le, et enregistrez-le à nouveau.',
        words: 'pdf',
        features: {
          0: 'Modifier un PDF',
          1: 'Transformer un PDF en création',
          2: 'Lettres en PDF depuis un tableau',
        },
        acts: {
          0: { title: 'Ouvrir', text: 'Les textes restent des textes, et les images des images.' },
          1: { title: 'Rhabiller', text: 'Donnez à un ancien PDF l’aspect de votre marque.' },
          2: { title: 'Signer', text: 'Envoyez-le à signer dans le navigateur.' },
        },
        parts: {
          0: { name: 'Le texte', text: 'Comme dans votre fichier' },
          1: { name: 'Un champ', text: 'Placé là où il faut' },
          2: { name: 'La date', text: 'Se remplit seule' },
        },
      },
      'website-builder': {
        headline: 'Un site web sans détour',
        description: 'Construisez des pages avec des blocs, mettez-les sur votre domaine, et vendez-y.',
        words: 'site internet boutique e-commerce domaine page',
        features: {
          0: 'Boutique en ligne',
          1: 'Acheter un domaine',
          2: 'De nombreuses pages depuis un tableau',
          3: 'Formulaires sur votre site',
        },
        acts: {
          0: { title: 'Construire', text: 'Glissez des blocs sur la page, et écrivez par-dessus leurs mots.' },
          1: { title: 'Publier', text: 'Les visiteurs voient les changements quand vous le dites.' },
          2: { title: 'Vendre', text: 'Les produits viennent de votre catalogue, avec leurs prix et leur stock.' },
        },
        parts: {
          0: { name: 'Vos mots', text: 'Écrivez par-dessus' },
          1: { name: 'Un bloc', text: 'Glissez-le à sa place' },
          2: { name: 'Le menu', text: 'Suit vos pages' },
          3: { name: 'Vos images', text: 'De vos propres fichiers' },
        },
      },
      'photo-editor': {
        headline: 'De meilleures photos, sans changer d’outil',
        description: 'Calques, masques, pinceaux et corrections, pour les photos que vous gardez déjà ici.',
        words: 'photos images retouche',
        features: {
          0: 'Ouvrir des fichiers PSD avec leurs calques',
          1: 'Supprimer l’arrière-plan',
          2: 'Retoucher des photos',
          3: 'Recadrer des photos',
        },
        acts: {
          0: { title: 'Détourer', text: 'Enlevez l’arrière-plan, ou choisissez une partie par sa couleur.' },
          1: { title: 'Corriger', text: 'Les réglages restent des calques que vous pouvez changer plus tard.' },
          2: { title: 'Placer', text: 'Mettez une création sur une tasse, une enseigne ou une chemise.' },
        },
        parts: {
          0: { name: 'Détouré', text: 'Sans son arrière-plan' },
          1: { name: 'Une ombre', text: 'Faite de sa forme' },
          2: { name: 'Calques', text: 'À masquer, déplacer, mélanger' },
          3: { name: 'Corrections', text: 'Modifiables plus tard' },
        },
      },
      'video-editor': {
        headline: 'Des films montés dans le navigateur',
        description: 'Clips, musique et sous-titres sur une même ligne de temps, sans rien installer.',
        words: 'films clips sous-titres vidéo montage',
        features: { '0': 'Sous-titres', '1': 'Diaporamas en musique', '2': 'Modèles de films', '3': 'Transitions' },
        acts: {
          0: { title: 'Monter', text: 'Déposez vos films, coupez-les, et glissez-les dans l’ordre.' },
          1: { title: 'Sous-titrer', text: 'Mots et temps sont dans une liste que vous pouvez corriger.' },
          2: { title: 'Exporter', text: 'Continuez à monter pendant que le fichier se prépare.' },
        },
        parts: {
          0: { name: 'Votre film', text: 'Au format qu’il lui faut' },
          1: { name: 'Une transition', text: 'Où deux clips se touchent' },
          2: { name: 'Un titre', text: 'Sur sa propre piste' },
        },
      },
      'video-messages': {
        headline: 'Montrez-le, sautez la réunion',
        description: 'Enregistrez-vous avec votre écran, et envoyez un lien.',
        words: 'capture enregistrement',
        features: { '0': 'Enregistrement d’écran', '1': 'Transcription des enregistrements' },
        acts: {
          0: { title: 'Enregistrer', text: 'Écran, caméra ou les deux, directement depuis le navigateur.' },
          1: { title: 'Partager', text: 'Un lien, avec un mot de passe si vous voulez.' },
          2: { title: 'Répondre', text: 'Les collègues commentent à la seconde dont ils parlent.' },
        },
        parts: {
          0: { name: 'Un commentaire', text: 'À sa seconde' },
          1: { name: 'Temps forts', text: 'Chacun ouvre son passage' },
          2: { name: 'Le résumé', text: 'Pour les gens pressés' },
        },
      },
      'digital-asset-management': {
        headline: 'Le bon fichier, tout de suite',
        description: 'Logos, photos et documents dans une seule bibliothèque, que chaque éditeur ouvre.',
        words: 'stockage dossiers bibliothèque documents',
        features: {
          0: 'Partager des fichiers par lien',
          1: 'Restaurer les fichiers supprimés pendant 30 jours',
          2: 'Collections',
          3: 'Demander une image ou une bannière',
        },
        acts: {
          0: { title: 'Trouver', text: 'Cherchez dans toute la bibliothèque depuis n’importe quel éditeur.' },
          1: { title: 'Ranger', text: 'Doublons et fichiers oubliés se présentent l’un après l’autre.' },
          2: { title: 'Utiliser', text: 'Un fichier qui change dit où il est montré.' },
        },
        parts: {
          0: { name: 'Dossiers', text: 'Aux couleurs de votre choix' },
          1: { name: 'Images', text: 'De chaque éditeur' },
          2: { name: 'Tout fichier', text: 'Vu avant d’être ouvert' },
          3: { name: 'Le plus récent', text: 'Toujours en haut' },
        },
      },
      'brand-portals': {
        headline: 'Les partenaires se servent eux-mêmes',
        description: 'Une page avec vos logos, photos et documents, pour la presse, les partenaires et les boutiques.',
        words: 'presse grossiste partenaires charte',
        features: { '0': 'Dossier de presse', '1': 'Boutique de gros', '2': 'Charte de marque' },
        acts: {
          0: {
            title: 'Disposer',
            text: 'Assemblez des sections, et choisissez ce que chaque visiteur peut télécharger.',
          },
          1: { title: 'Ouvrir', text: 'À tous, à ceux qui ont un mot de passe, ou à ceux que vous nommez.' },
          2: { title: 'Vendre', text: 'Les clients professionnels y commandent à leurs propres prix.' },
        },
        parts: {
          0: { name: 'Vos mots', text: 'À votre image' },
          1: { name: 'Logos', text: 'Prêts à télécharger' },
          2: { name: 'Couleurs', text: 'Avec leurs codes' },
          3: { name: 'Images', text: 'Autant que vous voulez' },
        },
      },
      erp: {
        headline: 'De la commande au rayon',
        description: 'Commandes, achats, stock et production comptent les mêmes marchandises.',
        words: 'stock inventaire entrepôt achats production commandes',
        features: {
          0: 'Nomenclatures',
          1: 'Lots et dates de péremption',
          2: 'Commandes fournisseurs',
          3: 'Expédier une partie d’une commande',
        },
        acts: {
          0: { title: 'Commander', text: 'Un devis accepté devient une commande qui réserve ses marchandises.' },
          1: { title: 'Acheter', text: 'Voyez ce qui manque, et commandez-le au fournisseur.' },
          2: {
            title: 'Produire',
            text: 'Les recettes prennent les pièces en stock, et y rangent les produits finis.',
          },
        },
        parts: {
          0: { name: 'La commande', text: 'Faite depuis le devis' },
          1: { name: 'Son client', text: 'Le même que dans les ventes' },
          2: { name: 'Confirmée', text: 'Ses marchandises sont réservées' },
          3: { name: 'Expédiée', text: 'En une fois ou par parties' },
        },
      },
      accounting: {
        headline: 'Des comptes qui s’écrivent seuls',
        description: 'Factures, achats, paie et ventes en caisse arrivent au grand livre sans être saisis à nouveau.',
        words: 'comptable comptes tva impôts finances notes frais',
        features: {
          0: 'Plan comptable',
          1: 'Rapports de TVA',
          2: 'Factures fournisseurs avec approbation',
          3: 'Taux de change',
          4: 'Notes de frais et reçus',
        },
        acts: {
          0: { title: 'Comptabiliser', text: 'Chaque pièce a son écriture, et chaque écriture sa pièce.' },
          1: { title: 'Rapprocher', text: 'Les lignes de banque trouvent ce qu’elles paient.' },
          2: { title: 'Rendre compte', text: 'Résultat, bilan et TVA pour toute période.' },
        },
        parts: {
          0: { name: 'Une écriture', text: 'Faite depuis sa facture' },
          1: { name: 'Un achat', text: 'La pièce à un clic' },
          2: { name: 'Comptabilisé', text: 'Sur les bons comptes' },
        },
      },
      budgeting: {
        headline: 'Savoir ce que réserve le mois prochain',
        description: 'Prévoyez ce qui entre et ce qui sort, à côté de ce qui s’est vraiment passé.',
        words: 'budgets prévisions trésorerie',
        features: { '0': 'Prévision de trésorerie', '1': 'Budgets par mois' },
        acts: {
          0: { title: 'Prévoir', text: 'Fixez des budgets par compte et par mois.' },
          1: { title: 'Comparer', text: 'Voyez où vous êtes au-dessus ou au-dessous du plan.' },
          2: { title: 'Anticiper', text: 'Factures ouvertes, achats et paie montrent la trésorerie à venir.' },
        },
        parts: {
          0: { name: 'Un mois', text: 'D’après ce qui est connu' },
          1: { name: 'Un budget', text: 'À côté des dépenses' },
          2: { name: 'Les sorties', text: 'Achats et paie compris' },
        },
      },
      'fixed-assets': {
        headline: 'Ce que vous avez, ce qu’il en reste',
        description: 'Machines, véhicules et matériel avec leur valeur, mois après mois.',
        words: 'amortissement matériel machines véhicules',
        features: { '0': 'Amortissement', '1': 'Registre du matériel' },
        acts: {
          0: { title: 'Inscrire', text: 'Depuis la facture d’achat.' },
          1: { title: 'Amortir', text: 'L’amortissement est passé dans les comptes.' },
          2: { title: 'Se séparer', text: 'Vendez-le ou mettez-le au rebut, et les comptes suivent.' },
        },
        parts: {
          0: { name: 'Ce que vous avez', text: 'Et qui le détient' },
          1: { name: 'Son histoire', text: 'De l’achat à la vente' },
          2: { name: 'En service', text: 'Amorti chaque mois' },
          3: { name: 'En réparation', text: 'Tout le monde le voit' },
        },
      },
      'vendor-management': {
        headline: 'Des fournisseurs sans surprise',
        description: 'Ce que vous achetez à qui, ce que vous devez, et ce qui a été convenu.',
        words: 'fournisseur achats approvisionnement',
        features: { '0': 'Prix des fournisseurs', '1': 'Campagnes de paiement' },
        acts: {
          0: { title: 'Connaître', text: 'Commandes, factures et contacts d’un fournisseur sur une page.' },
          1: { title: 'Approuver', text: 'Les factures attendent la personne qui doit donner son accord.' },
          2: { title: 'Payer', text: 'Plusieurs factures en une fois.' },
        },
        parts: {
          0: { name: 'Une facture', text: 'Avec sa pièce' },
          1: { name: 'Le fournisseur', text: 'Avec toutes ses commandes' },
          2: { name: 'Un brouillon', text: 'Attend un oui' },
          3: { name: 'Approuvée', text: 'Prête pour le prochain paiement' },
        },
      },
      'equity-management': {
        headline: 'Qui possède quoi, toujours juste',
        description: 'Actions, options et acquisition dans une liste à laquelle tous peuvent se fier.',
        words: 'actions actionnaires parts options',
        features: { '0': 'Table de capitalisation', '1': 'Stock-options et acquisition', '2': 'Certificats d’actions' },
        acts: {
          0: { title: 'Tenir', text: 'Catégories d’actions, détenteurs et chaque changement.' },
          1: { title: 'Attribuer', text: 'Les options s’acquièrent selon un plan, et l’accord se signe ici.' },
          2: { title: 'Montrer', text: 'Chaque détenteur voit ses propres actions.' },
        },
        parts: {
          0: { name: 'Options', text: 'Gardées pour les collègues' },
          1: { name: 'Investisseurs', text: 'Avec les actions de leur catégorie' },
          2: { name: 'Un détenteur', text: 'Voit sa propre part' },
        },
      },
      esignature: {
        headline: 'Signé avant midi',
        description: 'Envoyez un accord, voyez qui a signé, et gardez l’exemplaire scellé.',
        words: 'signature signer contrats accords',
        features: {
          0: 'Signer dans un ordre fixe',
          1: 'Rappels de signature',
          2: 'Modèles d’accords',
          3: 'Envoyer à plusieurs personnes à la fois',
        },
        acts: {
          0: { title: 'Préparer', text: 'Placez les champs de signature, et choisissez l’ordre.' },
          1: { title: 'Signer', text: 'Dans le navigateur, sur tout téléphone, sans compte.' },
          2: { title: 'Prouver', text: 'Le fichier final dit qui a signé, et quand.' },
        },
        parts: {
          0: { name: 'L’accord', text: 'D’un fichier ou d’un modèle' },
          1: { name: 'Une signature', text: 'Dans le navigateur' },
          2: { name: 'La date', text: 'Se remplit seule' },
        },
      },
      compliance: {
        headline: 'Prêt quand on vous demande',
        description: 'Règles internes, certificats et un journal de qui a fait quoi.',
        words: 'règles certificats formations cours audit',
        features: { '0': 'Piste d’audit', '1': 'Certificats avec date d’expiration', '2': 'Formations avec quiz' },
        acts: {
          0: { title: 'Écrire', text: 'Gardez vos règles avec chaque texte antérieur.' },
          1: { title: 'Accepter', text: 'Chacun confirme ce qui vaut pour lui.' },
          2: { title: 'Prouver', text: 'La piste d’audit montre chaque changement.' },
        },
        parts: {
          0: { name: 'Qui est en retard', text: 'Reçoit un rappel' },
          1: { name: 'Tous à la fois', text: 'Comptés pour vous' },
          2: { name: 'La version', text: 'Qu’ils ont lue' },
        },
      },
      hr: {
        headline: 'Moins de papier pour vos équipes',
        description: 'Dossiers, congés et documents, avec une page où chacun trouve les siens.',
        words: 'employés salariés personnel congés absences',
        features: {
          0: 'Congés et arrêts maladie',
          1: 'Organigramme',
          2: 'Arrivées et départs',
          3: 'Contrats de travail',
        },
        acts: {
          0: {
            title: 'Tenir',
            text: 'Contrats, salaires et coordonnées dans un dossier que peu de gens peuvent ouvrir.',
          },
          1: { title: 'Prévoir', text: 'Tous voient qui est absent, et personne ne voit pourquoi.' },
          2: { title: 'Accueillir', text: 'Les nouveaux trouvent une liste pour leurs premiers jours.' },
        },
        parts: {
          0: { name: 'Qui dirige', text: 'Et combien' },
          1: { name: 'Tout le monde', text: 'Avec rôle et dossier' },
          2: { name: 'Une équipe', text: 'Se déplie d’un clic' },
        },
      },
      payroll: {
        headline: 'La paie sans y passer la nuit',
        description: 'Heures, congés et salaires se rejoignent dans une paie que vous vérifiez et approuvez.',
        words: 'salaire salaires bulletin fiche',
        features: { '0': 'Fiches de paie', '1': 'Cotisations retraite', '2': 'Fichiers pour la banque' },
        acts: {
          0: { title: 'Préparer', text: 'La paie sait qui travaille, et pour combien.' },
          1: { title: 'Vérifier', text: 'Voyez ce qui diffère du mois dernier.' },
          2: { title: 'Payer', text: 'Les fiches partent, et les comptes sont écrits.' },
        },
        parts: {
          0: { name: 'Ce mois', text: 'Rempli tout seul' },
          1: { name: 'Les mois passés', text: 'Pour comparer' },
          2: { name: 'Un second regard', text: 'Avant tout versement' },
          3: { name: 'Payé', text: 'Avec une fiche pour chacun' },
        },
      },
      'recruitment-ats': {
        headline: 'De l’annonce au premier jour',
        description: 'Publiez un poste, suivez chaque candidat, et envoyez l’offre.',
        words: 'emploi postes candidats embauche',
        features: { '0': 'Page carrières', '1': 'Offres d’emploi', '2': 'Entretiens et candidats' },
        acts: {
          0: { title: 'Publier', text: 'Les postes figurent sur votre propre page carrières.' },
          1: { title: 'Choisir', text: 'Les candidats passent par les étapes que vous fixez.' },
          2: { title: 'Embaucher', text: 'Une offre signée devient le dossier d’un employé.' },
        },
        parts: {
          0: { name: 'L’annonce', text: 'Sur votre page carrières' },
          1: { name: 'Un candidat', text: 'Avec tout ce qu’il a envoyé' },
          2: { name: 'L’étape suivante', text: 'Glissez-le là' },
        },
      },
      'time-tracking': {
        headline: 'Des heures notées au fil du temps',
        description: 'Lancez un chronomètre sur n’importe quel appareil, ou notez vos heures plus tard.',
        words: 'heures pointage feuille supplémentaires planning horaires',
        features: {
          0: 'Feuilles de temps',
          1: 'Heures supplémentaires',
          2: 'Plannings',
          3: 'Échanger un service',
        },
        acts: {
          0: { title: 'Lancer', text: 'Le même chronomètre tourne sur téléphone et ordinateur.' },
          1: { title: 'Relire', text: 'Les responsables voient ce qui est ouvert, et approuvent.' },
          2: { title: 'Utiliser', text: 'Les heures arrivent à la paie et aux projets.' },
        },
        parts: {
          0: { name: 'Votre semaine', text: 'Face à ce qui est convenu' },
          1: { name: 'Un trou', text: 'Repéré pour vous' },
          2: { name: 'Ce que vous avez fait', text: 'Avec vos mots' },
          3: { name: 'Le projet', text: 'Et son client' },
        },
      },
      'field-safety': {
        headline: 'Des chantiers sûrs, même hors ligne',
        description: 'Inspections, incidents et formations, sur téléphone et sans réseau.',
        words: 'inspection accidents incidents listes',
        features: { '0': 'Inspections de sécurité', '1': 'Rapports d’accident', '2': 'Travail sans réseau' },
        acts: {
          0: { title: 'Inspecter', text: 'Parcourez une liste, et ajoutez des photos.' },
          1: { title: 'Signaler', text: 'Un incident atteint la personne qui doit agir.' },
          2: { title: 'Former', text: 'Voyez quelles formations expirent bientôt.' },
        },
        parts: {
          0: { name: 'Le résultat', text: 'Calculé de toutes les réponses' },
          1: { name: 'Une remarque', text: 'Avec des photos du site' },
          2: { name: 'Un non', text: 'Devient une tâche' },
          3: { name: 'Un oui', text: 'Une touche suffit' },
        },
      },
      'project-management': {
        headline: 'Chacun sait ce qui vient ensuite',
        description: 'Des tâches en liste, tableau ou frise, liées au client pour qui elles sont.',
        words: 'tâches projet kanban gantt planification objectifs',
        features: {
          0: 'Tableaux kanban',
          1: 'Frises chronologiques',
          2: 'Objectifs et résultats clés',
          3: 'Projets privés',
          4: 'Statuts personnalisés',
        },
        acts: {
          0: { title: 'Planifier', text: 'Mettez les tâches en ordre, et dites qui les fait.' },
          1: { title: 'Travailler', text: '« Mon travail » montre à chacun ce qui est dû.' },
          2: { title: 'Atteindre', text: 'Les objectifs du trimestre suivent le travail.' },
        },
        parts: {
          0: { name: 'Une tâche', text: 'Avec ses fichiers et échanges' },
          1: { name: 'Bientôt due', text: 'Signalée à temps' },
          2: { name: 'Qui la fait', text: 'Une personne par tâche' },
          3: { name: 'En retard', text: 'Vue par tous' },
        },
      },
      'chat-meetings': {
        headline: 'Parler là où est le travail',
        description: 'Canaux, appels et notes à côté des ventes, des fichiers et des tâches.',
        words: 'messages messagerie visioconférence appels calendrier agenda',
        features: {
          0: 'Réunions vidéo',
          1: 'Notes et transcriptions',
          2: 'Partage d’écran',
          3: 'Discussions spontanées',
          4: 'Calendrier partagé',
        },
        acts: {
          0: { title: 'Écrire', text: 'Canaux et fils, avec des fichiers déjà présents.' },
          1: {
            title: 'Se voir',
            text: 'Avec image et son depuis le navigateur. Les invités n’ont pas besoin de compte.',
          },
          2: { title: 'Se souvenir', text: 'Les notes disent ce qui a été promis, et par qui.' },
        },
        parts: {
          0: { name: 'Une réaction', text: 'Au lieu d’un message' },
          1: { name: 'Des nouvelles', text: 'Où tous peuvent les lire' },
          2: { name: 'Une vente', text: 'S’ouvre à côté du fil' },
        },
      },
      'webinars-events': {
        headline: 'Remplissez la salle, en ligne aussi',
        description: 'Invitez, parlez en direct, et voyez qui est venu.',
        words: 'invités invitations événement webinaire',
        features: { '0': 'Webinaires', '1': 'Photos des invités', '2': 'Invitations avec réponse' },
        acts: {
          0: { title: 'Inviter', text: 'Les invités répondent sur une page à eux.' },
          1: {
            title: 'Parler',
            text: 'Montrez des diapositives, répondez aux questions, et faites monter des invités sur scène.',
          },
          2: { title: 'Donner suite', text: 'Écrivez à ceux qui sont venus, et à ceux qui n’ont pas pu.' },
        },
        parts: {
          0: { name: 'Photos', text: 'Des téléphones des invités' },
          1: { name: 'L’entrée', text: 'Par code ou lien' },
          2: { name: 'Un vote', text: 'En direct sur grand écran' },
          3: { name: 'Le livre d’or', text: 'Les mots gentils restent' },
        },
      },
      'knowledge-base': {
        headline: 'Demandé une fois, trouvé toujours',
        description: 'Un wiki et vos documents répondent aux questions, et disent où se trouve la réponse.',
        words: 'wiki notes manuel documentation intranet',
        features: {
          0: 'Wiki',
          1: 'Importer un autre wiki',
          2: 'Questions auxquelles l’IA répond',
          3: 'Bases de données dans les pages',
        },
        acts: {
          0: { title: 'Écrire', text: 'Des pages avec tableaux, fichiers et bases de données.' },
          1: { title: 'Demander', text: 'Avec vos mots. Des numéros mènent aux passages.' },
          2: { title: 'Garder', text: 'Chacun ne voit que ce qu’il peut ouvrir.' },
        },
        parts: {
          0: { name: 'Une page', text: 'Écrite ensemble' },
          1: { name: 'Une base de données', text: 'Avec vos colonnes' },
          2: { name: 'Liens', text: 'Mènent dans les deux sens' },
          3: { name: 'Vues', text: 'Une par question' },
        },
      },
      'workflows-approvals': {
        headline: 'Un oui sans courir après',
        description: 'Les demandes arrivent à qui décide, avec tout ce qu’il faut voir.',
        words: 'approbation validation demandes',
        features: {
          0: 'Approbations',
          1: 'Demandes entre collègues',
          2: 'Approbation avant le partage d’un fichier',
        },
        acts: {
          0: { title: 'Demander', text: 'Un congé, de l’argent, une création ou une signature.' },
          1: { title: 'Décider', text: 'Depuis la liste des nouveautés, sans ouvrir une autre page.' },
          2: { title: 'Savoir', text: 'Chacun voit ce qui a été décidé, et quand.' },
        },
        parts: {
          0: { name: 'De quoi il s’agit', text: 'À un clic' },
          1: { name: 'La question', text: 'En une phrase' },
          2: { name: 'Votre réponse', text: 'Vue des deux côtés' },
        },
      },
      automation: {
        headline: 'La routine tourne toute seule',
        description: 'Dites ce qui arrive et ce qui suit. Le reste continue sans vous.',
        words: 'automatiser flux déclencheurs intégrations',
        features: {
          0: 'Règles et déclencheurs',
          1: 'Connecter d’autres services',
          2: 'Un assistant IA qui répond depuis votre espace',
        },
        acts: {
          0: { title: 'Choisir', text: 'Commencez par un événement, comme une vente gagnée.' },
          1: { title: 'Ajouter', text: 'Étapes, conditions et temps d’attente.' },
          2: { title: 'Observer', text: 'Chaque exécution dit ce qu’elle a fait, et où elle s’est arrêtée.' },
        },
        parts: {
          0: { name: 'Ce qui arrive', text: 'La déclenche' },
          1: { name: 'Une condition', text: 'Ou plusieurs' },
          2: { name: 'Ce qui suit', text: 'Pas à pas' },
          3: { name: 'L’interrupteur', text: 'L’arrête aussitôt' },
        },
      },
      'password-manager': {
        headline: 'Des accès partagés, bien gardés',
        description:
          'Les mots de passe sont chiffrés sur votre appareil, et seules les personnes que vous choisissez peuvent les ouvrir.',
        words: 'mot passe identifiants',
        features: { '0': 'Codes à usage unique', '1': 'Générateur de mots de passe', '2': 'Mots de passe compromis' },
        acts: {
          0: { title: 'Garder', text: 'Identifiants, notes et codes à usage unique.' },
          1: { title: 'Partager', text: 'Avec un collègue ou un groupe, et reprendre l’accès.' },
          2: { title: 'Vérifier', text: 'Voyez quels mots de passe ont fuité ou servent deux fois.' },
        },
        parts: {
          0: { name: 'Qui peut l’ouvrir', text: 'Et personne d’autre' },
          1: { name: 'Un identifiant', text: 'Avec son adresse' },
          2: { name: 'Le nom', text: 'Copié d’un clic' },
        },
      },
    },
  },
}
