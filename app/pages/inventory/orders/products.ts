import type { Product } from '@api/models/inventory'
import type { Column } from '@/components/tables/RecordTable.vue'
import { trueFalse } from '@/core/text/labels'
import { currency } from '@/rules/money'

/** What a table tells of a supplier's product, which `of` finds in its rows. */
export const productColumns = <T>(of: (row: T) => Partial<Product> | undefined): Column<T>[] => [
  { title: 'Clave / SKU', text: (row) => of(row)?.sku, filter: true },
  { title: 'Common.PRODUCT', text: (row) => of(row)?.name, filter: true, wide: true, card: true },
  { title: 'Common.DESCRIPTION', text: (row) => of(row)?.description },
  { title: 'Common.MEASURE', text: (row) => of(row)?.measure },
  {
    title: 'Common.COST',
    text: (row) => currency(of(row)?.cost),
    sort: (row) => of(row)?.cost,
    filter: true,
    right: true,
    card: true,
  },
  {
    title: 'Common.PRICE',
    text: (row) => currency(of(row)?.price),
    sort: (row) => of(row)?.price,
    filter: true,
    right: true,
  },
  { title: 'INVENTORY.ORIGINAL', text: (row) => trueFalse(of(row)?.original) },
  { title: 'Días Garantía', text: (row) => of(row)?.guarantee, right: true },
  { title: 'Código de barras', text: (row) => of(row)?.barCode },
]
