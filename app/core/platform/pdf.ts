import { currentToken, getUrlBase, queryText } from '@api/http'

const features = 'scrollbars=no,resizable=no,status=no,location=no,toolbar=no,menubar=no,width=1200,height=640'

/** Opens a document made by the server: `openPdf('/Services/qa/pdf', { id }, 'QA Orden 12')`. */
export function openPdf(path: string, query: Record<string, unknown>, windowName: string): void {
  open(getUrlBase() + path + queryText({ ...query, access_token: currentToken() }), windowName, features)
}
