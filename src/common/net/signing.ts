import { md5 } from 'js-md5';
import { settings } from '~/config/settings';

/** A request's fields; a form writes all of them as text. */
export type Fields = Record<string, string | number>;

/**
 * A value as a form carries it. Only what would damage the form is replaced: the platform knows `,` and `:` as they
 * stand. Signatures are made of the raw values.
 */
const formText = (value: string | number) =>
  String(value).replace(/[^!-~]+|[%&=+#]/g, (part) => encodeURIComponent(part));

/** Each field followed by "&". */
const join = (fields: [string, string | number][], write: (value: string | number) => string) =>
  fields.map(([name, value]) => `${name}=${write(value)}&`).join('');

/** Both signatures take the fields in the order of their names' character codes. */
const sorted = (fields: Fields) => Object.entries(fields).sort(([a], [b]) => (a < b ? -1 : 1));

/** The body of a form post: the fields in their own order. */
export const formBody = (fields: Fields) => join(Object.entries(fields), formText);

/** The signature of a form post: a digest of the values, in the order of their names, and of the key. */
export const SendWebMd5String = (fields: Fields) =>
  md5(
    sorted(fields)
      .map(([, value]) => value)
      .join('') + settings.Md5_key,
  );

/** The fields of a form post with their signature behind them. */
export const signed = (fields: Fields): Fields => ({ ...fields, sign: SendWebMd5String(fields) });

/** The signature of a service request: here the names count, too. */
export const serviceSignature = (fields: Fields) => md5(`${join(sorted(fields), String)}appkey=${settings.APP_KEY}`);

/** The signed body of a service request, as Base64. */
export const getSignedPostBody = (fields: Fields) =>
  btoa(`${join(sorted(fields), formText)}sign=${serviceSignature(fields)}`);
