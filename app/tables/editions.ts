/** A brand under which the application is served. */
export interface Edition {
  /** First label of its host name, also in the links for customers. */
  subdomain: string
  original: string
  business: string
  /** File names under assets/images. */
  logo: string
  logoWhite?: string
  useWhiteLogo?: boolean
  site: string
  /** Side navigation in the colours below. */
  customizeNav?: boolean
  bgColor?: string
  dkerColor?: string
  textColor?: string
}

export const DOMAINS = {
  app: {
    subdomain: 'app',
    original: 'tornavo.example',
    business: 'Tornavo',
    logo: 'logo_tornavo.png',
    site: 'https://tornavo.example',
  },
  vendra: {
    subdomain: 'vendra',
    original: 'vendra.example',
    business: 'Vendra',
    logo: 'vendra.logo.png',
    useWhiteLogo: true,
    logoWhite: 'vendra.logo.white.png',
    site: 'https://vendra.example',
    bgColor: '#24425c',
  },
  norte: {
    subdomain: 'norte',
    original: 'norte.example',
    business: 'Taller Norte',
    logo: 'logo_norte.png',
    site: 'https://norte.example',
    customizeNav: true,
    bgColor: '#17324d',
    dkerColor: '#0e2236',
    textColor: '#e6edf3',
  },
  sur: {
    subdomain: 'sur',
    original: 'sur.example',
    business: 'Taller Sur',
    logo: 'logo_sur.png',
    useWhiteLogo: true,
    logoWhite: 'logo_sur_white.png',
    site: 'https://sur.example',
    customizeNav: true,
    bgColor: '#3b2a20',
    dkerColor: '#2a1d15',
    textColor: '#f2ebe4',
  },
} satisfies Record<string, Edition>
