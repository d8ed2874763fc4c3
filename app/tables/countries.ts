/**
 * Holds the countries with their telephone prefix, language and currency, finds one by name, and
 * lists the choices of address forms. The name is what identifies an entry: prefix '1' belongs to
 * Canada, Estados Unidos and United States alike, and region US occurs twice. `findCountry`
 * compares exactly, so 'Mexico' without its accent finds nothing and gives undefined, as does a
 * missing name. Every `value` in `COUNTRIES` is also a name in `COUNTRY_PREFIXES`, which keeps the
 * lookup working for a chosen address; Canada and Estados Unidos are in the prefix list only.
 */
export interface Country {
  /** Telephone prefix. */
  value: string
  /**
   * Acts as the lookup key, so renaming an entry loses the accounts that hold the former name.
   */
  name: string
  regionCode: string
  /** Code of the language that its accounts see. */
  translate_prefix: string
  /**
   * Can be missing where a symbol is present, as for Costa Rica or Cuba, so a symbol does not
   * promise a code.
   */
  currency?: string
  /**
   * Not unique: '$' serves several currencies, among them MXN, ARS and USD. Only 'Otro' has none.
   */
  currency_symbol?: string
}

/**
 * The symbol comes before the currency code so that an entry can give the symbol alone. Both are
 * strings, so swapping them would still compile.
 */
const country = (
  value: string,
  name: string,
  regionCode: string,
  translate_prefix: string,
  currency_symbol?: string,
  currency?: string,
): Country => ({ value, name, regionCode, translate_prefix, currency_symbol, currency })

/**
 * Not every prefix is a bare number of a country: '1787' includes the area code 787 after the 1,
 * and 'Otro' has '-', which cannot be dialled.
 */
export const COUNTRY_PREFIXES: readonly Country[] = [
  country('52', 'México', 'MX', 'es-mx', '$', 'MXN'),
  country('54', 'Argentina', 'AR', 'es-mx', '$', 'ARS'),
  country('501', 'Belice', 'BE', 'es-mx', 'BZ$', 'BZD'),
  country('591', 'Bolivia', 'BO', 'es-mx', '$b', 'BOB'),
  country('55', 'Brasil', 'BR', 'port', 'R$', 'BRL'),
  country('56', 'Chile', 'CH', 'es-mx', '$', 'CLP'),
  country('1', 'Canada', 'CA', 'en-us', '$', 'CAD'),
  country('57', 'Colombia', 'CO', 'es-mx', '$', 'COP'),
  country('506', 'Costa Rica', 'CR', 'es-mx', '$'),
  country('53', 'Cuba', 'CU', 'es-mx', '₱'),
  country('593', 'Ecuador', 'EC', 'es-mx', '$'),
  country('1', 'Estados Unidos', 'US', 'en-us', '$', 'USD'),
  country('34', 'España', 'ES', 'es-mx', '€', 'EUR'),
  country('503', 'El Salvador', 'SV', 'es-mx', '$', 'SVC'),
  country('502', 'Guatemala', 'GT', 'es-mx', 'Q', 'GTQ'),
  country('240', 'Guinea Ecuatorial', 'GQ', 'es-mx', '$'),
  country('504', 'Honduras', 'HN', 'es-mx', 'L', 'HNL'),
  country('505', 'Nicaragua', 'NI', 'es-mx', 'C$', 'NIO'),
  country('507', 'Panamá', 'PA', 'es-mx', 'B/.', 'PAB'),
  country('595', 'Paraguay', 'PY', 'es-mx', 'Gs', 'PYG'),
  country('51', 'Perú', 'PE', 'es-mx', 'S/.', 'PEN'),
  country('1787', 'Puerto Rico', 'PR', 'es-mx', '$'),
  country('1809', 'República Dominicana', 'DO', 'es-mx', 'RD$', 'DOP'),
  country('598', 'Uruguay', 'UY', 'es-mx', '$U', 'UYU'),
  country('58', 'Venezuela', 'VE', 'es-mx', 'Bs', 'VEF'),
  country('1', 'United States', 'US', 'en-us', '$', 'USD'),
  country('-', 'Otro', 'ZZ', 'es-mx'),
]

/** The entry of a country named as accounts store it, accents included. */
export const findCountry = (name?: string | null) => COUNTRY_PREFIXES.find((entry) => entry.name === name)

/** The choices of address forms. */
export const COUNTRIES = [
  { value: 'México', name: 'México' },
  { value: 'Argentina', name: 'Argentina' },
  { value: 'Belice', name: 'Belice' },
  { value: 'Bolivia', name: 'Bolivia' },
  { value: 'Brasil', name: 'Brasil' },
  { value: 'Chile', name: 'Chile' },
  { value: 'Colombia', name: 'Colombia' },
  { value: 'Costa Rica', name: 'Costa Rica' },
  { value: 'Cuba', name: 'Cuba' },
  { value: 'Ecuador', name: 'Ecuador' },
  { value: 'España', name: 'España' },
  { value: 'El Salvador', name: 'El Salvador' },
  { value: 'Guatemala', name: 'Guatemala' },
  { value: 'Guinea Ecuatorial', name: 'Guinea Ecuatorial' },
  { value: 'Honduras', name: 'Honduras' },
  { value: 'Nicaragua', name: 'Nicaragua' },
  { value: 'Panamá', name: 'Panamá' },
  { value: 'Paraguay', name: 'Paraguay' },
  { value: 'Perú', name: 'Perú' },
  { value: 'Puerto Rico', name: 'Puerto Rico' },
  { value: 'República Dominicana', name: 'República Dominicana' },
  { value: 'Uruguay', name: 'Uruguay' },
  { value: 'Venezuela', name: 'Venezuela' },
  { value: 'United States', name: 'United States' },
  { value: 'Otro', name: 'OTRO' },
]
